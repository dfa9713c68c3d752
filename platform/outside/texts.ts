/** Sample texts behind the links of the login, the my page and the account deletion. */
export interface Text {
  title: string;
  /**
   * Both members are strings, so the compiler doesn't notice a heading and a paragraph that have
   * changed places.
   */
  sections: [heading: string, paragraph: string][];
}

/**
 * Keyed by the path with its leading slash and, where it has one, its file ending. The type
 * promises a Text for any string, yet a path without an entry gives undefined, so test for that.
 */
export const TEXTS: Record<string, Text> = {
  '/appstatement/caiyitong/agreement.html': {
    title: '用户协议',
    sections: [
      ['服务内容', '材驿通为钢铁贸易企业及其客户提供资源查询、交易单据、物流跟踪和消息提醒等服务。'],
      ['账号', '账号由您本人使用。请妥善保管密码和短信验证码，不要告诉他人。'],
      ['使用规范', '请如实填写单据和资源信息，不得发布虚假或违法的内容。'],
      ['服务变更', '我们会在服务内容发生重要变化时提前通知您。您可以随时停止使用并注销账号。'],
    ],
  },
  '/appstatement/caiyitong/privacypolicy.html': {
    title: '隐私政策',
    sections: [
      ['我们收集的信息', '注册和登录时需要您的手机号；上传照片、附件或进行实人认证时，会在您同意后使用相机和相册。'],
      ['信息的使用', '这些信息只用于向您提供服务、保障账号安全和处理您的请求。'],
      ['信息的共享', '未经您同意，我们不会向第三方提供您的个人信息，法律法规另有规定的除外。'],
      ['您的权利', '您可以查看、更正您的信息，撤回授权，或者注销账号。'],
    ],
  },
  '/appstatement/caiyitong/unregisternotice.html': {
    title: '账号注销须知',
    sections: [
      ['注销前', '请确认账号下没有未完成的单据、未签署的合同和待处理的审批。'],
      ['注销后', '您将无法再用此账号登录，个人资料、绑定的微信和扫脸登录随之删除，且无法找回。'],
      ['企业数据', '您所在企业的单据属于企业，不会因个人账号注销而删除。'],
    ],
  },
  '/icp': {
    title: '备案信息查询',
    sections: [['查询说明', '这里代替公共的备案查询网站。正式环境中，此链接打开工业和信息化部的备案管理系统。']],
  },
};
