import { COMPANIES } from './companies';
import { dayOf } from './day';
import { amountOf, tonsOf } from './figures';
import { MATERIALS, PRODUCTS } from './goods';
import { WAREHOUSES } from './lists';
import { projectsOf } from './projects';
import { SampleRandom } from './random';
import { sharedTable } from './table';

/** What a consignor hands to a carrier through the dispatch service, which all companies share. */
export interface DispatchBill {
  Id: number;
  /** The company that it belongs to. */
  TenantId: number;
  SourceSystem: string;
  /** 1 a purchase, 2 a sale. */
  SourceBillType: number;
  BillNo: string;
  ProjectName: string;
  WarehouseName: string;
  ConsignDate: string;
  /** 1 not signed, 2 signed. */
  ReceiveStatus: number;
  ReceiveStatusText: string;
  items: { Text: string; Number: number; Quantity: number; TransportAmount: number }[];
}

const DAYS = 45;
const MOST_LINES = 60;
const FEE_PER_TON = 42.5;

/** One bill a day and company, of one to three lines, the newest last. One of them has sixty. */
export const dispatchBills = sharedTable<DispatchBill>((platform) => {
  const random = new SampleRandom(45);
  const bills: DispatchBill[] = [];
  for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
    for (const company of COMPANIES.filter(({ orders }) => orders.kvrp)) {
      const Id = bills.length + 1;
      const day = dayOf(platform, daysAgo);
      const isSigned = daysAgo > 4;
      const isLong = daysAgo === 20 && company.CompanyInfoID === 1001;
      bills.push({
        Id,
        TenantId: company.CompanyInfoID,
        SourceSystem: Id % 9 === 0 ? 'Kvrp3' : 'Kvrp',
        SourceBillType: random.between(1, 2),
        BillNo: `PD${day.slice(2).replaceAll('-', '')}${String(Id).padStart(4, '0')}`,
        ProjectName: random.pick(projectsOf(company)).text,
        WarehouseName: random.pick(WAREHOUSES).text,
        ConsignDate: `${day} 09:30:00`,
        ReceiveStatus: isSigned ? 2 : 1,
        ReceiveStatusText: isSigned ? '已签收' : '未签收',
        items: Array.from({ length: isLong ? MOST_LINES : random.between(1, 3) }, () => {
          const product = random.pick(PRODUCTS);
          const [specification, unitWeight] = random.pick(product.sizes);
          const material = MATERIALS.find((one) => product.materials.includes(one.text))!;
          const Number = random.between(1, 30);
          const Quantity = tonsOf(Number, unitWeight);
          return {
            Text: `${product.text} ${specification} ${material.text}`,
            Number,
            Quantity,
            TransportAmount: amountOf(Quantity, FEE_PER_TON),
          };
        }),
      });
    }
  }
  return bills;
});

/** One row for each goods line, on which stands what belongs to the bill. */
export const dispatchRows = (bills: readonly DispatchBill[]) =>
  bills.flatMap(({ items, ...bill }) =>
    items.map((item) => ({
      ...bill,
      ...item,
      SearchText: [bill.BillNo, bill.ProjectName, bill.WarehouseName, item.Text].join(' '),
    })),
  );
