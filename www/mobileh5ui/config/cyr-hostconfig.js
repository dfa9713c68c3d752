// Where each service stands. A record names the hosts of single companies (short code in lower case) beside "default".
// A template may hold one of {companycode}, {ordercode}, {baseapihost}, {apihost}, {tenant}.
var ExternalHost = (function () {
  // Companies that run a service on a domain of their own.
  var ownHosts = {
    mobile: { tenant1: '{apihost}' },
    doc: { tenant1: scheme + 'doc.tenant1.example' },
    kvrp: {
      tenant1: scheme + 'kvrp.tenant1.example',
      tenant2: scheme + 'kvrp.tenant2.example',
      tenant3: scheme + 'kvrp.tenant3.example',
      tenant4: scheme + 'kvrp.tenant4.example',
    },
    kvrp3: { tenant1: scheme + 'kvrp3.tenant1.example' },
  };

  function fixed(label) {
    return scheme + hostOf(label);
  }

  /** The instance of an application that a company has ordered. */
  function ordered(label) {
    return scheme + Deployment.orderedHost.replace('{service}', label);
  }

  function perCompany(defaultHost, companies) {
    return Object.assign({ default: defaultHost }, companies);
  }

  return {
    validcode: fixed('validcode'),
    portal: fixed('portal'),
    registe: fixed('registe'),
    mobile: perCompany(fixed('mobile'), ownHosts.mobile),
    mobilefixed: '{baseapihost}',
    kvoa: ordered('kvoa'),
    fvnt: ordered('fvnt'),
    doc: perCompany(ordered('doc'), ownHosts.doc),
    action: fixed('action'),
    marketing: fixed('marketing'),
    publickvrp: fixed('publickvrp'),
    marketingstore: fixed('marketingstore'),
    announce: fixed('announce'),
    kvrp: perCompany(ordered('kvrp'), ownHosts.kvrp),
    kvrp3: perCompany(ordered('kvrp3'), ownHosts.kvrp3),
    analysis: perCompany(ordered('analysis')),
    vlx: perCompany(ordered('vlx')),
    wechatcy2: '{baseapihost}',
  };
})();

// Companies whose trade ERP runs on a domain of their own: there the older services stand too.
var ExternalDomain = {
  tenant1: 'tenant1.example',
  tenant2: 'tenant2.example',
  tenant3: 'tenant3.example',
  tenant4: 'tenant4.example',
};
