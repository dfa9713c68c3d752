/*
 * Answers with the action codes of the caller's role, open to everyone.
 */
import { roleOf } from '../access';
import { erp } from '../erp/erp';
import { EVERYONE } from '../world/rights';

export default erp('kvrp3', {
  [EVERYONE]: { acts: { 'sys.CurrentUserAuthData.List': ({ c }) => ({ ActionCodes: roleOf(c).actions }) } },
});
