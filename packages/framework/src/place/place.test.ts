import { expect, test } from 'vitest';
import { UserCancellationError } from '../errors/errors';
import { type ApplicationInfo, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { stillHereCheck } from './place';

const app = (id: string): ApplicationInfo => ({ id, name: id, launchType: 'PAGE_TEMPLATE' });

test('A user who has left or is about to leave isn’t taken to the next screen', async () => {
  const states = inject(GlobalStateService);
  await states.setState({ app: app('HOME') });
  const isHere = stillHereCheck();
  const onTheWay: boolean[] = [];
  const execute = () => {
    onTheWay.push(isHere());
    if (onTheWay.length === 1) throw new UserCancellationError('The user stays.');
  };
  states.registerStateChangeHandler('app', { execute }, 0);
  await states.setState({ app: app('PAY') }).catch(() => undefined);
  expect(isHere()).toBe(true);
  await states.setState({ app: app('PAY') });
  expect(onTheWay).toEqual([false, false]);
  expect(isHere()).toBe(false);
});
