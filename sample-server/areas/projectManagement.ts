/*
 * Serves 24 generated projects as a list, without endpoints for details, saving or removal.
 */
import * as api from '@/api'
import { area, records } from '../kit'

const owners = ['杭州云湖置业有限公司', '绍兴市人民医院', '义乌市交通运输局', '宁波高新区产业发展集团有限公司']
/**
 * Four places and six works repeat at different paces, so a full name recurs only after twelve
 * projects. Index 5 gives 越城 with 农贸市场装饰, and is the one left without a code.
 */
const works = ['住宅小区', '门急诊医技综合楼扩建工程', '快速路综合改造及地下管廊工程', '二期厂房及配套用房', '实验小学迁建', '农贸市场装饰']

/** Projects from the first contact with the client on. */
const projects = Array.from({ length: 24 }, (_, index) => ({
  projectId: `66600000000000${1000 + index}`,
  projectName: `${['云湖', '越城', '稠江', '聚贤'][index % 4]}${works[index % works.length]}`,
  projectCode: index === 5 ? '' : `XM-2024-${String(index + 1).padStart(3, '0')}`,
  projectType: String((index % 4) + 1),
  customerName: owners[index % owners.length],
  status: '1',
}))

export default area(records({ list: api.manageMgt_list, id: 'projectId', rows: projects }))
