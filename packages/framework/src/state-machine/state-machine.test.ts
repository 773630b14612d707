import { expect, test } from 'vitest';
import { StateMachine } from './state-machine';

type Flag = 'asked' | 'ok' | 'code';

function login() {
  const enteredStates: string[] = [];
  const enter = (name: string) => () => void enteredStates.push(name);
  const machine = new StateMachine<Flag>(
    {
      start: { execute: (it) => it.update({}), transitions: [{ to: 'form' }] },
      form: {
        execute(it) {
          it.update({ asked: false });
          // The state doesn't change before this function has finished, whatever the flags are.
          enteredStates.push(`form as ${it.state}`);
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
          enteredStates.push('end');
          it.stop();
        },
        transitions: [{ to: 'form' }],
      },
    },
    'start',
  );
  return { machine, enteredStates };
}

test('Changed flags trigger the first matching transition', () => {
  const { machine, enteredStates } = login();
  expect(machine.state).toBe('form');
  machine.update({ asked: true });
  // Neither flag is set yet.
  machine.update({});
  expect(machine.state).toBe('check');
  machine.update({ ok: false });
  machine.update({ asked: true, ok: true, code: true });
  expect(enteredStates).toEqual(['form as form', 'check', 'form as form', 'check']);
  machine.signal();
  machine.set({ code: false });
  expect(enteredStates.slice(4)).toEqual(['check']);
  machine.signal();
  machine.update({ asked: true });
  expect(enteredStates.slice(5)).toEqual(['end']);
  expect(machine.state).toBe('end');
});
