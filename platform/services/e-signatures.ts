/*
 * Lists the contracts of exchange bills and serves their files under keys. The sender finds a bill
 * by its own bill id, the receiver by the identity that the views have shown; both ways end in the
 * same list of contracts. Listing issues a key for each contract into shared state, and the
 * download route looks the key up there, so a path works only after a list has been read.
 */
import { KEY_HOLDERS } from '../access';
import { OneTimeKeys } from '../account/one-time-keys';
import { sampleFile } from '../documents/document-store';
import { type Act, type ActCall, erp } from '../erp/erp';
import { Refusal, service, state } from '../service';
import { type ExchangeBill, exchangeBills, NAMESPACES } from '../world/exchange-bills';
import { asPartner } from '../world/firms';
import { fullBills } from '../world/full-bills';

type Kind = ExchangeBill['Kind'];

/** Contracts are opened without a login, so their addresses hold for some minutes only. */
const addresses = state(() => new OneTimeKeys<string>());

/**
 * A bill on which the company is merely named in CopyTo counts as received too.
 */
const received = ({ company, platform }: ActCall, kind: Kind): ExchangeBill[] => {
  const own = asPartner(company)?.value;
  return exchangeBills(platform).filter((one) => one.Kind === kind && (one.To === own || one.CopyTo === own));
};

/** A received bill as its sender's system knows it. */
const toIdentity = (bill: ExchangeBill) => ({
  Id: bill.Id,
  System: 'KVRP',
  Tenant: `T${bill.From}`,
  Namespace: NAMESPACES[bill.Kind],
  Ver: '1',
  CopyTenantIds: '',
  ReceiverType: 0,
  BillNumberValue: bill.SenderBillId,
});

/** The contracts that the parties have signed with the services' help; one bill has another that still waits. */
function contractsOf(call: ActCall, bill: ExchangeBill | undefined) {
  // An unknown bill and one without an e-signature both give an empty list, not an error.
  if (!bill?.IsESignature) return [];
  // The same bill has Id in the exchange and SenderBillId at its sender, so both are tried.
  const isFull = fullBills(call).some((one) => [bill.Id, bill.SenderBillId].includes(one.Id));
  const contracts = [['已签署', 'contract.pdf'], ...(isFull ? [['待对方签署', 'agreement.docx']] : [])];
  return contracts.map(([SignStateName, sample], index) => {
    // HT replaces the first two characters of the bill's number: XS0012 gives HT0012-1 for the
    // first contract and HT0012-2 for the second.
    const ContractCode = `HT${bill.BillNumber.slice(2)}-${index + 1}`;
    // The key stands for the sample file. The name after it in the path carries the contract's
    // code and extension; the route reads the key alone.
    const key = addresses(call.c).issue(sample);
    const name = `${ContractCode}.${sample.split('.').pop()}`;
    return { ContractCode, SignStateName, DocumentDownloadPath: `ESignature/Download/${key}/${name}` };
  });
}

const ofOwnBill =
  (kind: Kind): Act =>
  (call) => {
    const own = asPartner(call.company)?.value;
    // The client knows its own bill id, not the exchange's, so the search goes by SenderBillId
    // together with the sender.
    const isMeant = (one: ExchangeBill) =>
      one.Kind === kind && one.From === own && one.SenderBillId === Number(call.json.BillId);
    // Type 1 asks from the sender's side; another value gets an empty list.
    return call.json.Type === 1 ? contractsOf(call, exchangeBills(call.platform).find(isMeant)) : [];
  };

const ofReceivedBill =
  (kind: Kind): Act =>
  (call) => {
    const { json } = call;
    // All five parts must be strictly equal, without conversion: a ReceiverType sent as the text 0
    // finds nothing, since the identity holds the number 0. Going through toIdentity keeps this
    // search in step with what the views hand out.
    const bill = received(call, kind).find((one) => {
      const { Tenant, System, Ver, ReceiverType, BillNumberValue } = toIdentity(one);
      return (
        BillNumberValue === json.ExchageBillNumberValue &&
        Tenant === json.ExchageBillTenant &&
        System === json.ExchageBillSystem &&
        Ver === json.ExchageBillVer &&
        ReceiverType === json.ReceiverType
      );
    });
    // Type 2 is the receiver's counterpart of the sender's Type 1.
    return json.Type === 2 ? contractsOf(call, bill) : [];
  };

export default [
  erp('kvrp', {
    'SellBill.ESignature.GetESignatureList': {
      acts: { 'SellBill.ESignature.GetESignatureList': ofOwnBill('sales') },
    },
    'PurchaseBill.ESignature.GetESignatureList': {
      acts: { 'PurchaseBill.ESignature.GetESignatureList': ofOwnBill('purchase') },
    },
    'ExchangeSellBill.ESignature.GetESignatureList': {
      acts: { 'ExchangeSellBill.ESignature.GetESignatureList': ofReceivedBill('sales') },
      views: { VExchangeSellBill: (call) => received(call, 'sales').map(toIdentity) },
    },
    'ExchangePurchaseBill.ESignature.GetESignatureList': {
      acts: { 'ExchangePurchaseBill.ESignature.GetESignatureList': ofReceivedBill('purchase') },
      views: { VExchangePurchaseBill: (call) => received(call, 'purchase').map(toIdentity) },
    },
  }),
  service('kvrp', (app) => {
    app.get('/ESignature/Download/:key/:name', KEY_HOLDERS, (c) => {
      // A key that has run out or was not issued finds no sample and ends in the 404 below.
      const sample = addresses(c).look(c.req.param('key'));
      if (!sample) throw new Refusal(404, '合同地址已失效');
      const type = sample.endsWith('.pdf') ? 'application/pdf' : 'application/octet-stream';
      return c.body(sampleFile(sample), 200, { 'Content-Type': type });
    });
  }),
];
