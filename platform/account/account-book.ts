import { type Account, OUTSIDE_ACCOUNTS, SAMPLE_ACCOUNTS } from '../world/accounts';
import { COMPANIES, PERSONAL_COMPANY_ID } from '../world/companies';
import { state } from '../service';

/** Everybody who has an account, with the outside accounts bound to it. */
export class AccountBook {
  private accounts = structuredClone<readonly Account[]>(SAMPLE_ACCOUNTS) as Account[];
  private readonly bound = new Map(OUTSIDE_ACCOUNTS.map((one) => [one.secretunionid, one.boundTo]));

  find(userId: number | null): Account | null {
    return this.accounts.find((one) => one.UserUnid === userId) ?? null;
  }

  /** The one account that a phone number is bound to. */
  ofPhone(phone = ''): Account | null {
    return this.accounts.find((one) => one.IsBindMobile && one.HandPhone === phone) ?? null;
  }

  /** Who may be meant by a login name or phone number; an unbound number can belong to several accounts. */
  named(nameOrPhone = ''): Account[] {
    const name = nameOrPhone.toLowerCase();
    return this.accounts.filter((one) => one.LoginName.toLowerCase() === name || one.HandPhone === name);
  }

  /** The account that a name, or a bound number, and its password open. */
  withPassword(nameOrPhone: string, password: string): Account | null {
    const accounts = this.named(nameOrPhone).filter((one) => one.IsBindMobile || one.HandPhone !== nameOrPhone);
    return accounts.find((one) => one.password === password) ?? null;
  }

  /** A new user joins the company that the text names, by name or short code, or else stays without one. */
  register(person: Pick<Account, 'LoginName' | 'TrueName' | 'HandPhone' | 'password'>, companyText: string): Account {
    const company = COMPANIES.find((one) => [one.CompanyName, one.ShortName, one.ShortCode].includes(companyText));
    const id = Math.max(...this.accounts.map((one) => one.UserUnid), 10_000) + 1;
    const account: Account = {
      ...person,
      UserUnid: id,
      IsBindMobile: true,
      inviteCode: `QH${id}`,
      companies: [{ id: company?.CompanyInfoID ?? PERSONAL_COMPANY_ID, role: 'newcomer' }],
      face: { IsPassed: false, IsBindThirdPartLogin: false, IsEnableThirdPartLogin: false },
    };
    this.accounts.push(account);
    return account;
  }

  remove(account: Account): void {
    this.accounts = this.accounts.filter((one) => one !== account);
    for (const [outsideId, userId] of this.bound) if (userId === account.UserUnid) this.bound.delete(outsideId);
  }

  ofOutsideAccount(secretThirdPartId = ''): Account | null {
    return this.find(this.bound.get(secretThirdPartId) ?? null);
  }

  bind(secretThirdPartId: string, account: Account): void {
    this.bound.set(secretThirdPartId, account.UserUnid);
  }

  unbind(secretThirdPartId: string, account: Account): boolean {
    return this.bound.get(secretThirdPartId) === account.UserUnid && this.bound.delete(secretThirdPartId);
  }
}

export const accounts = state(() => new AccountBook());
