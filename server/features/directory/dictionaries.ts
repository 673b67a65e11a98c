/** The values are counted from 1 in this order, and stay: records hold them. */
export const dictionaries: Record<string, string[]> = {
  urgency_degree: ['一般', '紧急', '特急'],
  check_level: ['班组级', '区队级', '矿级', '集团级'],
  hidden_danger_type: ['顶板管理', '瓦斯防治', '机电设备', '运输提升', '防治水', '一通三防', '爆破作业', '其他'],
  quality_issues_type: ['工程质量', '支护质量', '设备安装质量', '文明生产'],
  three_violations_type: ['违章指挥', '违章作业', '违反劳动纪律'],
  three_violations_nature: ['一般', '较重', '严重'],
  accident_type: ['顶板', '机电', '运输', '瓦斯', '水害', '其他'],
  sys_genderType: ['男', '女'],
  sys_postType: ['队长', '技术员', '班组长', '采煤机司机', '支架工', '电钳工', '皮带司机'],
  sys_Awards: ['一等奖', '二等奖', '三等奖', '优秀奖'],
  'sys_Innovation_ category': ['技术革新', '小改小革', '管理创新', '合理化建议'],
  sys_honor_level: ['国家级', '省部级', '集团级', '矿级'],
}
