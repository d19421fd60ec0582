/*
 * Answers lookups of dictionaries, as filtered pages or as trees, and of the group's switches by
 * their code.
 */
import * as api from '@/api'
import { department } from '../data/people'
import { dictionary, dictionaryTree } from '../data/dictionaries'
import { area, page, type Body } from '../kit'

/** Switches of the group, by code; one that isn't named is on. */
const settings: Record<string, string> = {
  material_library_required: '1',
  material_receive_required: '1',
  e_temporary_worker_management_apply_user: '1',
  contract_or_engineering_code: '0',
  secondary_contract_or_engineering_code: '0',
}
const setting = (exSettingsCode: string) => ({ exSettingsCode, exSettingsButton: settings[exSettingsCode] ?? '1' })

/**
 * Companies are identified by the id of their department, so a chosen one matches the people data.
 */
const company = (deptName: string) => ({ serialNumber: department(deptName).deptId, dictName: deptName })
const companies = [{ ...company('示例建设集团有限公司'), children: [company('第一工程公司'), company('第二工程公司')] }]

/**
 * Without a `parentNode` the whole dictionary is paged. The rest of the body goes to `page`.
 */
const list = ({ regimentation, parentNode, ...body }: Body) =>
  page(
    dictionary(regimentation).filter((item) => !parentNode || item.parentNode === parentNode),
    body,
  )

export default area({
  [api.sysDictList]: list,
  [api.platDictList]: list,
  [api.queryDictTree]: ({ regimentation }) => dictionaryTree(regimentation),
  // The companies come from the departments; other codes are looked up as dictionary trees.
  [api.basicDataList]: ({ dictCode }) => (dictCode === 'subsidiary_company' ? companies : dictionaryTree(dictCode)),
  [api.sysExSettings_getSysExSettingsByCode]: ({ exSettingsCode }) => setting(exSettingsCode),
  // Without a list of codes, the settings named above are returned. An empty list returns none,
  // and an unknown code comes back as '1'.
  [api.sysExSettings_page]: ({ exSettingsCodeList = Object.keys(settings) }) => page(exSettingsCodeList.map(setting), { noPage: true }),
})
