import { needCompany, type Service, type ServiceContext, service } from '../service';

/** Switches of a company's ERP. The server sends them as a script text, as it always has. */
const OPTIONS = {
  kvrp: {
    MobileSellBIllIsUsedGuidePrice: '1',
    ReceiveGoodsPrintUrl: '/pages/common/public/ReceiveGoodsPrint.html',
    ExceedQuantity: '5',
    ExceedUnitNumber: '0',
  },
  doc: { IsWFDefHideAutoApprovalNode: '1' },
};

const script = (c: ServiceContext, businessOptions: object) => {
  const config = { companyCode: needCompany(c).ShortCode, businessOptions };
  return c.body(`var config = ${JSON.stringify(config)};`, 200, { 'Content-Type': 'text/javascript; charset=utf-8' });
};

export default Object.entries(OPTIONS).map(([host, options]): Service =>
  service(host, (app) => {
    app.get('/pages/common/public/Config.ashx', (c) => script(c, options));
  }),
);
