import type { MenuNode } from '@/store'

const appRoots = ['/appMenu', '/appSupplier']
const isUsable = ({ status, visible }: MenuNode) => status === '0' && visible === '0'
const permsOf = (nodes: readonly MenuNode[]) => nodes.flatMap(({ perms }) => (perms ? [perms] : []))

/** The app's menus and button permissions out of an account's whole menu tree. */
export function readMenus(menuList: readonly MenuNode[] = []) {
  const btnPermissions: string[] = []

  const read = (nodes: readonly MenuNode[]): MenuNode[] =>
    nodes.map((node) => {
      const children = (node.children ?? []).filter(isUsable)
      // The first child tells what the list is: buttons stand for permissions, not for pages.
      const areButtons = children[0]?.menuType === 'F'
      if (areButtons) btnPermissions.push(...permsOf(children))
      return {
        ...node,
        path: `${node.path ?? ''}${node.query ?? ''}`,
        sortNum: node.orderNum,
        nodeType: 'menu',
        children: areButtons ? [] : read(children),
      }
    })

  const appMenuList = read(menuList.find(({ path }) => appRoots.includes(path!))?.children ?? [])
  const reports = menuList.find(({ path }) => path === '/statisticAnalysis/index')
  return { appMenuList, btnPermissions, reportPerm: permsBelow(reports) }
}

/** Children come before their parent. */
const permsBelow = (node: MenuNode | undefined): string[] => (node?.children ?? []).flatMap((child) => [...permsBelow(child), ...permsOf([child])])
