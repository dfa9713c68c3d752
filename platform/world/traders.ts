import { SAMPLE_ACCOUNTS } from './accounts';
import { CITIES } from './cities';
import { PERSONAL_COMPANY_ID } from './companies';
import { PROFILES } from './company-profiles';
import { sharedTable } from './table';

/** Somebody with a business card in the directory: users of the sample companies and people from elsewhere. */
export interface Trader {
  UserUNID: number;
  TrueName: string;
  NickName: string;
  UserName: string;
  QQ: string;
  Mobile: string;
  /** The company on the card; 398 for people without one. */
  TenantId: number;
  CompanyProfileId: number;
  CityCode: string;
  /** Tags of the person; 6 is a salesman, whose phone number everybody sees. */
  tags: number[];
}

export const SALESMAN_TAG = 6;
/** Their names say that they are made up; the numbers belong to no network. */
const SURNAMES = '赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶姜戚谢邹喻柏水窦章';
const GIVEN_NAMES = ['小钢', '小板', '小螺', '小管', '小线'];

const known = (): Trader[] =>
  SAMPLE_ACCOUNTS.map(({ UserUnid, TrueName, LoginName, HandPhone, companies }, index) => ({
    UserUNID: UserUnid,
    TrueName,
    NickName: TrueName.slice(1),
    UserName: LoginName,
    QQ: `10000${index}`,
    Mobile: HandPhone,
    TenantId: companies[0].id,
    CompanyProfileId: companies[0].id === PERSONAL_COMPANY_ID ? 0 : companies[0].id,
    CityCode: CITIES[0].Code,
    // 吴小新 sells; the others show their numbers to those alone whom they follow.
    tags: UserUnid === 10002 ? [SALESMAN_TAG, 1] : [1],
  }));

const others = (): Trader[] =>
  [...SURNAMES].map((surname, index) => {
    const { TenantId, CityCode } = PROFILES[index % PROFILES.length];
    return {
      UserUNID: 20001 + index,
      TrueName: surname + GIVEN_NAMES[index % GIVEN_NAMES.length],
      NickName: `钢贸${surname}${index + 1}`,
      UserName: `trader${index + 1}`,
      QQ: index % 3 === 0 ? '' : String(200_000 + index),
      Mobile: `1540000${String(5001 + index)}`,
      TenantId,
      CompanyProfileId: TenantId,
      CityCode,
      tags: index % 3 === 0 ? [SALESMAN_TAG] : [1, 2].slice(0, index % 2),
    };
  });

export const traders = sharedTable<Trader>(() => {
  const people = [...known(), ...others()];
  const change = (id: number, values: Partial<Trader>) =>
    Object.assign(
      people.find((one) => one.UserUNID === id)!,
      values,
    );
  change(20004, { TrueName: '' });
  change(20005, { TenantId: PERSONAL_COMPANY_ID, CompanyProfileId: 0 });
  // Text from outside is text, whatever it looks like.
  change(20006, { TrueName: '<b>吴</b>小&钢' });
  return people;
});
