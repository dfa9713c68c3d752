import { findBackRule } from './back-rules';

describe('findBackRule', () => {
  it.each([
    ['/sales-bill', 'goback-fix', '/home/stock'],
    ['/p2addnewfriend', 'goback-fix', '/home/my'],
    ['/sales-bill/detail/5', 'goback-removesnaps', undefined],
    ['/sales-bill/sign/5/2024-01-01', 'goback', undefined, true],
    ['/oa/detail/7', 'goback-removesnaps', undefined],
    ['/oa/detail-soper/1/2/3/n', 'goback-removesnaps', undefined, true],
    ['/trade/city/H5ShopCity/null', 'goback', undefined],
    ['/home/logistics/(order:order)', 'root', undefined],
    ['/home/tradeshopv2/(resource:resource)', 'root', undefined],
  ])('leads back from %s by the rule %s', (url, key, goBackUrl, isForm?: boolean) => {
    expect(findBackRule(url)).toEqual({ key, goBackUrl, isForm });
  });

  it.each(['/home/logistics', '/loginsuc'])('has no rule for %s', (url) => {
    expect(findBackRule(url)).toBeNull();
  });
});
