/*
 * Describes following somebody from the directory as steps for `failingRoad`, each with what must
 * be seen.
 */
import { follows } from '../platform/world/follows';
import { failingRoad } from './support/failing-road';

failingRoad('a clerk follows somebody from the directory', {
  path: 'p2addnewfriend',
  steps: [
    { see: (page) => page.getByRole('button', { name: '关注吴小新' }) },
    {
      act: (page) => page.getByRole('button', { name: '关注吴小新' }).tap(),
      see: (page) => page.getByRole('button', { name: '关注吴小新', pressed: true }),
      // Exactly one row: a repeated attempt must not store the follow twice.
      isDone: (platform) =>
        follows(platform).filter((one) => one.PersonId === 10001 && one.FollowPersonId === 10002).length === 1,
    },
  ],
});
