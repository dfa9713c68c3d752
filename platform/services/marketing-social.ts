/*
 * Serves the social side of the marketing service: cards of persons and companies, counters, a
 * directory, follows and visits. Reading is mostly open to everybody, while lists of one's own
 * follows and each change to them pass through himself, which compares the login with a user id in
 * the query. Follows and visits live in shared arrays of the platform that the Operate routes
 * change in place. Counters and lists are worked out from those arrays on each request, so a
 * change shows at once.
 */
import { type Access, askByLogin, EVERYBODY, NO_RIGHT } from '../access';
import { mobileData, mobileRefusal, Refusal, service, type ServiceContext } from '../service';
import { cityName, KNOWN_CITIES } from '../world/cities';
import { PERSONAL_COMPANY_ID } from '../world/companies';
import { profileOf } from '../world/company-profiles';
import { timeText } from '../world/day';
import { follows } from '../world/follows';
import { nextId } from '../world/table';
import { companyTrades, personTrades } from '../world/trade-counts';
import { type Trader, traders } from '../world/traders';
import { type Visit, visits } from '../world/visits';

const query = (c: ServiceContext, name: string): string => c.req.query(name)?.trim() ?? '';
const number = (c: ServiceContext, name: string): number => Number(query(c, name)) || 0;
/**
 * '3,,7' gives [3, 7], and an absent value gives an empty list, which as a tag filter lets
 * everyone through.
 */
const numbers = (c: ServiceContext, name: string): number[] => query(c, name).split(',').filter(Boolean).map(Number);

/** For the user whom the query names: nobody follows, or reads who does, for somebody else. */
const himself = (name: string): Access => ({
  // The name passed in must be the query field that the handler then reads as its own user; with
  // two different names the comparison would guard the wrong id.
  ask: (c) => {
    const asker = askByLogin(c);
    // Compares only when the login yields a user; otherwise the asker is returned as askByLogin
    // gave it.
    if (asker.user && asker.user.UserUnid !== number(c, name)) throw new Refusal(403, NO_RIGHT);
    return asker;
  },
});

const platformOf = (c: ServiceContext) => c.get('platform');
const findTrader = (c: ServiceContext, id: number): Trader | undefined =>
  traders(platformOf(c)).find((one) => one.UserUNID === id);
/**
 * A company without a profile gives an empty string rather than undefined, because the searches
 * call toLowerCase on the result.
 */
const companyName = (tenantId: number): string =>
  tenantId === PERSONAL_COMPANY_ID ? '个人用户' : (profileOf(tenantId)?.Name ?? '');

/**
 * Pages count from 1 and default to 20 rows: pageIndex 2 without a size returns rows 20 to 39.
 */
function page<Row>(c: ServiceContext, rows: Row[]): Row[] {
  const size = number(c, 'pageSize') || 20;
  const start = ((number(c, 'pageIndex') || 1) - 1) * size;
  return rows.slice(start, start + size);
}

/**
 * A follower counts twice as much as a visit of Type 3, whose LinkId is the person's id: 3
 * followers and 5 visits give a Popularity of 11. Repeated visits by one user all count.
 */
function counters(c: ServiceContext, id: number) {
  const all = follows(platformOf(c));
  const FollowMeCount = all.filter((one) => one.FollowPersonId === id).length;
  const looks = visits(platformOf(c)).filter((one) => one.Type === 3 && one.LinkId === id).length;
  return {
    Popularity: FollowMeCount * 2 + looks,
    IFollowCount: all.filter((one) => one.PersonId === id).length,
    FollowMeCount,
  };
}

/** The other side of each follow, newest first, as far as the search finds it. */
function followRows(c: ServiceContext, own: 'PersonId' | 'FollowPersonId', other: 'PersonId' | 'FollowPersonId') {
  const search = query(c, 'searchKey').toLowerCase();
  // The two routes that come here both guard this same field with himself('persionId'), so the
  // spelling has to stay alike in all three places.
  const me = number(c, 'persionId');
  // PersonId follows FollowPersonId. With own set to PersonId the rows are those whom the user
  // follows; swapped, they are the user's followers. A higher Id means a later follow, and filter
  // has made a copy, so the sort leaves the shared array alone.
  const rows = follows(platformOf(c))
    .filter((one) => one[own] === me)
    .sort((one, another) => another.Id - one.Id)
    .flatMap((one) => {
      const trader = findTrader(c, one[other]);
      // A follow whose other side is no longer among the traders is left out of the list, though
      // counters still counts it.
      if (!trader) return [];
      const { TrueName, NickName, UserName, Mobile, TenantId } = trader;
      const CompanyName = companyName(TenantId);
      // One field containing the search text is enough. An empty search is contained in every text
      // and so finds all.
      const isFound = [TrueName, NickName, UserName, Mobile, CompanyName].some((text) =>
        text.toLowerCase().includes(search),
      );
      if (!isFound) return [];
      return [
        {
          [other]: one[other],
          TrueName,
          NickName,
          UserName,
          Mobile,
          TenantId,
          CompanyName,
          FollowTime: one.FollowTime,
        },
      ];
    });
  return mobileData(c, page(c, rows));
}

export default service('marketing', (app) => {
  // ---- cards
  app.get('/api/Search/GetPersonProfileBaseInfo', EVERYBODY, (c) => {
    const trader = findTrader(c, number(c, 'persionId'));
    if (!trader) return mobileData(c, []);
    const { TenantId: FirstTenantId, TrueName, NickName, UserName, QQ, Mobile } = trader;
    // The contact fields join the answer only when showContact is exactly 'true'; otherwise their
    // keys are absent, not empty.
    const contact = query(c, 'showContact') === 'true' ? { QQ, Mobile } : {};
    return mobileData(c, [{ FirstTenantId, TrueName, NickName, UserName, ...contact }]);
  });
  app.get('/api/Search/GetCompanyProfileBaseInfo', EVERYBODY, (c) => {
    // companyProfileId goes first and tenantId is the fallback, both looked up in the same way.
    const profile = profileOf(number(c, 'companyProfileId') || number(c, 'tenantId'));
    // JSON leaves out undefined values, so setting tags to undefined after the spread removes them
    // from the answer.
    return mobileData(c, profile ? [{ ...profile, CityName: cityName(profile.CityCode), tags: undefined }] : []);
  });
  app.post('/api/Search/GetPersonTag', EVERYBODY, (c) => {
    // A tag without a name here still gets a row, but without Text.
    const names: Record<number, string> = { 1: '采购', 2: '仓储', 6: '业务员' };
    const tags = findTrader(c, number(c, 'persionId'))?.tags ?? [];
    return mobileData(
      c,
      tags.map((TagId) => ({ TagId, Text: names[TagId] })),
    );
  });
  app.post('/api/Search/GetCompanyTag', EVERYBODY, (c) => {
    const tags = profileOf(number(c, 'companyProfileId') || number(c, 'tenantId'))?.tags ?? [];
    return mobileData(
      c,
      tags.map((TagId) => ({ TagId })),
    );
  });

  // ---- counters
  app.post('/api/Search/GetMulUserSocializeData', EVERYBODY, (c) =>
    mobileData(
      c,
      numbers(c, 'userIds').map((id) => counters(c, id)),
    ),
  );
  app.post('/api/Operate/GetUserSocializeData', EVERYBODY, (c) =>
    mobileData(c, [counters(c, number(c, 'personProfileId'))]),
  );
  app.post('/api/Search/GetUserTradeCountAvgMon12', EVERYBODY, (c) =>
    mobileData(
      c,
      numbers(c, 'userIds').map((UserUNID) => ({ UserUNID, TradeCountAvgMon12: personTrades(UserUNID) })),
    ),
  );
  // These rows carry no id, so the caller can match them to tenantIds only by position. The list
  // must keep its length and order, even for unknown ids; the same goes for
  // GetMulUserSocializeData.
  app.post('/api/Search/GetTenantTradeCountAvgMon12', EVERYBODY, (c) =>
    mobileData(
      c,
      numbers(c, 'tenantIds').map((id) => ({ TradeCountAvgMon12: companyTrades(id) })),
    ),
  );

  // ---- directory
  app.post('/api/Search/GetCityList', EVERYBODY, (c) => mobileData(c, KNOWN_CITIES));
  app.get('/api/Search/GetYellowPageList', EVERYBODY, (c) => {
    const search = query(c, 'search').toLowerCase();
    const region = query(c, 'regionCode');
    const companyTags = numbers(c, 'companyTags');
    const personTags = numbers(c, 'personTags');
    const rows = traders(platformOf(c)).flatMap((one) => {
      const CompanyName = companyName(one.TenantId);
      const ShowName = one.TrueName || one.NickName || one.UserName;
      // The text may be in any of the four fields, but region and tags must fit as well, and each
      // tag asked for must be there. A company without a profile fails as soon as one company tag
      // is wanted.
      const isFound =
        [ShowName, CompanyName, one.UserName, one.Mobile].some((text) => text.toLowerCase().includes(search)) &&
        (!region || one.CityCode === region) &&
        companyTags.every((tag) => profileOf(one.TenantId)?.tags.includes(tag)) &&
        personTags.every((tag) => one.tags.includes(tag));
      const { UserUNID, TenantId, CompanyProfileId } = one;
      return isFound ? [{ UserUNID, ShowName, CompanyName, TenantId, CompanyProfileId }] : [];
    });
    return mobileData(c, page(c, rows));
  });

  // ---- follows
  app.get('/api/Search/GetPersonFollowId', EVERYBODY, (c) => {
    // Answers with the Id of the follow, or 0 when there is none.
    const [person, followed] = [number(c, 'persionId'), number(c, 'followPersionId')];
    const follow = follows(platformOf(c)).find((one) => one.PersonId === person && one.FollowPersonId === followed);
    return mobileData(c, follow?.Id ?? 0);
  });
  app.post('/api/Search/GetIFollowUserOnlyIdList', himself('myPersionId'), (c) => {
    const me = number(c, 'myPersionId');
    const own = follows(platformOf(c)).filter((one) => one.PersonId === me);
    return mobileData(
      c,
      own.map((one) => one.FollowPersonId),
    );
  });
  app.get('/api/Search/GetIFollowUserWithBaseInfoList', himself('persionId'), (c) =>
    followRows(c, 'PersonId', 'FollowPersonId'),
  );
  app.get('/api/Search/GetUserFollowMeWithBaseInfoList', himself('persionId'), (c) =>
    followRows(c, 'FollowPersonId', 'PersonId'),
  );
  app.post('/api/Search/GetFollowMeNew', himself('personProfileId'), (c) => {
    const me = number(c, 'personProfileId');
    const last = number(c, 'lastGetId');
    // Relies on rising Ids: with lastGetId 1005 and follows 1006 and 1009 the count is 2 and
    // lastData describes 1009. Without lastGetId all followers count as new.
    const newer = follows(platformOf(c)).filter((one) => one.FollowPersonId === me && one.Id > last);
    const newest = newer.sort((one, another) => another.Id - one.Id)[0];
    if (!newest) return mobileData(c, { count: 0, lastData: null });
    // The empty object keeps the destructuring from failing when the follower is no longer a
    // trader; the names are then undefined.
    const { TrueName, NickName, UserName } = findTrader(c, newest.PersonId) ?? {};
    const lastData = { Id: newest.Id, TrueName, NickName, UserName, FollowTime: newest.FollowTime };
    return mobileData(c, { count: newer.length, lastData });
  });
  app.post('/api/Operate/AddPersonFollow', himself('personProfileId'), (c) => {
    const [PersonId, FollowPersonId] = [number(c, 'personProfileId'), number(c, 'followPersonProfileId')];
    if (!findTrader(c, FollowPersonId)) return mobileRefusal(c, '无权操作');
    const platform = platformOf(c);
    const known = follows(platform).find((one) => one.PersonId === PersonId && one.FollowPersonId === FollowPersonId);
    // Following twice gives back the first Id and adds no row. So there is at most one row for a
    // pair, which lets RemovePersonFollow stop after deleting one.
    if (known) return mobileData(c, known.Id);
    const Id = nextId({ platform }, 'follow', 1001);
    // Pushes into the shared array itself; a copy would lose the follow after this request.
    follows(platform).push({ Id, PersonId, FollowPersonId, FollowTime: timeText(platform.now()) });
    return mobileData(c, Id);
  });
  app.post('/api/Operate/RemovePersonFollow', himself('personProfileId'), (c) => {
    const [PersonId, FollowPersonId] = [number(c, 'personProfileId'), number(c, 'followPersonProfileId')];
    const rows = follows(platformOf(c));
    const index = rows.findIndex((one) => one.PersonId === PersonId && one.FollowPersonId === FollowPersonId);
    if (index < 0) return mobileData(c, 0);
    // splice cuts the row out of the shared array, and the answer is its old Id. When nothing was
    // followed, the 0 above is no error.
    return mobileData(c, rows.splice(index, 1)[0].Id);
  });

  // ---- visits
  app.get('/api/Search/GetVisitCount', EVERYBODY, (c) => {
    const ids = numbers(c, 'linkIds');
    const type = number(c, 'type');
    return mobileData(
      c,
      ids.map((id) => ({
        Count: visits(platformOf(c)).filter((one) => one.Type === type && one.LinkId === id).length,
      })),
    );
  });
  app.get('/api/Search/GetVisitNoRepeatUserList', EVERYBODY, (c) => {
    const [type, link] = [number(c, 'type'), number(c, 'linkId')];
    const latest = new Map<string, Visit>();
    // filter makes a new array, so the reverse() below doesn't turn the stored visits around.
    const own = visits(platformOf(c)).filter((one) => one.Type === type && one.LinkId === link);
    // addVisit appends, so going backwards meets the newest visit first. The first one met for
    // each visitor is kept, and as a Map remembers insertion order, the rows come out newest
    // first.
    for (const visit of own.reverse()) {
      // A visitor without a user id is told apart by name, so two of them with the same name count
      // as one.
      const visitor = String(visit.UserUNID || visit.UserName);
      if (!latest.has(visitor)) latest.set(visitor, visit);
    }
    const rows = [...latest.values()].map((one) => ({
      ...one,
      TenantName: one.TenantName || companyName(one.TenantId),
    }));
    return mobileData(c, page(c, rows));
  });
  // Shared by both visit routes: UserType is 1 where the login was compared with userUNID, and 2
  // for visitors from outside the system. It is set by the route and not read from the query. The
  // time comes from the platform's clock.
  const addVisit = (c: ServiceContext, UserType: number) => {
    const platform = platformOf(c);
    visits(platform).push({
      Type: number(c, 'type') as Visit['Type'],
      LinkId: number(c, 'linkId'),
      UserUNID: number(c, 'userUNID'),
      UserName: query(c, 'userName'),
      UserType,
      TenantId: number(c, 'tenantId'),
      TenantName: query(c, 'tenantName'),
      UserPhoto: query(c, 'userPhoto'),
      CreateTime: timeText(platform.now()),
    });
    return mobileData(c, 1);
  };
  app.post('/api/Operate/AddVisit', himself('userUNID'), (c) => addVisit(c, 1));
  app.post('/api/Operate/AddNotSysUserVisit', EVERYBODY, (c) => addVisit(c, 2));
});
