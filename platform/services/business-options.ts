import { members, needCompany } from '../access';
import { EXCESS } from '../world/stock';
import { type Service, type ServiceContext, service } from '../service';

/** Switches of a company's ERP. The server sends them as a script text, as it always has. */
const OPTIONS = {
  kvrp: {
    MobileSellBIllIsUsedGuidePrice: '1',
    ReceiveGoodsPrintUrl: '/pages/common/public/ReceiveGoodsPrint.html',
    ExceedQuantity: String(EXCESS.tons),
    ExceedUnitNumber: String(EXCESS.pieces),
  },
  doc: { IsWFDefHideAutoApprovalNode: '1' },
};

/** By company. 青禾仓储 sells without guide prices and shows the nodes that pass by themselves. */
const OWN_OPTIONS: Record<number, object> = {
  1002: { MobileSellBIllIsUsedGuidePrice: '0', IsWFDefHideAutoApprovalNode: '0' },
};

const script = (c: ServiceContext, options: object) => {
  const { ShortCode, CompanyInfoID } = needCompany(c);
  const own = Object.entries(OWN_OPTIONS[CompanyInfoID] ?? {}).filter(([name]) => name in options);
  const config = { companyCode: ShortCode, businessOptions: { ...options, ...Object.fromEntries(own) } };
  return c.body(`var config = ${JSON.stringify(config)};`, 200, { 'Content-Type': 'text/javascript; charset=utf-8' });
};

export default Object.entries(OPTIONS).map(([host, options]): Service =>
  service(host, (app) => {
    app.get('/pages/common/public/Config.ashx', members(), (c) => script(c, options));
  }),
);
