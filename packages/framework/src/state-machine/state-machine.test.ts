import { expect, test } from 'vitest';
import { StateMachine } from './state-machine';

type Flag = 'asked' | 'ok' | 'code';

function login() {
  const entered: string[] = [];
  const enter = (name: string) => () => void entered.push(name);
  const machine = new StateMachine<Flag>(
    {
      start: { execute: (it) => it.update({}), transitions: [{ to: 'form' }] },
      form: {
        execute(it) {
          it.update({ asked: false });
          // The state doesn't change before this function has finished, whatever the flags are.
          entered.push(`form as ${it.state}`);
        },
        transitions: [{ when: { asked: true }, to: 'check' }],
      },
      check: {
        execute: enter('check'),
        transitions: [
          { when: { ok: false }, to: 'form' },
          { when: { ok: true, code: true }, to: 'check' },
          { when: { ok: true }, to: 'end' },
        ],
      },
      end: {
        execute(it) {
          entered.push('end');
          it.stop();
        },
        transitions: [{ to: 'form' }],
      },
    },
    'start',
  );
  return { machine, entered };
}

test('Changed flags trigger the first matching transition', () => {
  const { machine, entered } = login();
  expect(machine.state).toBe('form');
  machine.update({ asked: true });
  // Neither flag is set yet.
  machine.update({});
  expect(machine.state).toBe('check');
  machine.update({ ok: false });
  machine.update({ asked: true, ok: true, code: true });
  expect(entered).toEqual(['form as form', 'check', 'form as form', 'check']);
  machine.signal();
  machine.set({ code: false });
  expect(entered.slice(4)).toEqual(['check']);
  machine.signal();
  machine.update({ asked: true });
  expect(entered.slice(5)).toEqual(['end']);
  expect(machine.state).toBe('end');
});
