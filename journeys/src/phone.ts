import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import type { PhoneControls, PhoneSetup } from '@vandrel/sandbox/phone/controls';
import type { Frame, Page } from 'playwright-core';
import { inject } from 'vitest';
import { visitorPage } from './walk';

interface Start extends Partial<PhoneSetup> {
  /** That the app is opened by. */
  link?: string;
  /** Of the portal's address, such as "?lang=es". */
  query?: string;
}

type Action = { [Name in keyof PhoneControls]: PhoneControls[Name] extends (...given: any[]) => void ? Name : never }[keyof PhoneControls];
type Reading = Exclude<keyof PhoneControls, Action>;

/** The simulated phone, 390 pixels wide, with a sandbox and cookies of its own. */
export class Phone {
  constructor(
    /** The phone with its panel. */
    readonly page: Page,
  ) {}

  /** The app's page: `button(phone.portal, 'Sign in')`. It is another one after each start of the app. */
  get portal(): Frame {
    return this.page.frame('app')!;
  }

  /** Anything that the panel can do: `phone.do('leave')`, `phone.do('follow', 'https://…')`. */
  async do<Name extends Action>(name: Name, ...given: Parameters<PhoneControls[Name]>): Promise<void> {
    await this.page.evaluate(([called, values]) => (globalThis as any).phone[called](...values), [name, given] as const);
    if (!this.portal) await this.page.waitForEvent('framenavigated', (frame) => frame.name() === 'app');
  }
  /** What the phone has `opened`, what is `stored` in its keychain … */
  read<Name extends Reading>(name: Name): Promise<PhoneControls[Name]> {
    return this.page.evaluate((one) => (globalThis as any).phone[one], name as string);
  }

  /** Answers the phone's question for the finger or the face, once it comes. */
  accept = () => this.press('Accept');
  cancel = () => this.press('Cancel');
  /** Presses a button of the dialog that the phone shows, once it comes. The portal keeps the focus. */
  press = (name: string) => this.question.getByRole('button', { name, exact: true }).dispatchEvent('click');
  /** The phone's own dialog, over the app. */
  get question() {
    return this.page.getByRole('dialog').last();
  }

  async leaveAndComeBack() {
    await this.do('leave');
    await this.do('comeBack');
  }

  /** Makes the services of this phone's sandbox slow, refuse or fail. */
  addServiceCondition = (condition: ServiceCondition) => this.send('/sandbox/conditions', condition);
  /** As if from elsewhere, such as a browser: the phone isn't told. */
  changePassword = (username: string, password: string) => this.send('/sandbox/password', { username, password });
  endSession = () => this.page.evaluate(() => fetch('/sandbox/sessions', { method: 'DELETE' }).then(() => undefined));
  /** The code of the latest text message or call. */
  code = (): Promise<string> =>
    this.page.evaluate(async () => {
      const letters: { text?: string }[] = await (await fetch('/sandbox/outbox')).json();
      return letters.flatMap(({ text }) => text?.match(/\b\d{6}\b/)?.[0] ?? []).at(-1) ?? '';
    });

  private send = (address: string, body: unknown) =>
    this.page.evaluate(([to, data]) => fetch(to, { method: 'POST', body: JSON.stringify(data) }).then(() => undefined), [
      address,
      body,
    ] as const);
}

/** Somebody with a phone of their own, on which the app has just been opened. */
export async function openPhone(system: PhoneSetup['system'], { query = '', ...start }: Start = {}): Promise<Phone> {
  const address = new URL(`/sandbox/phone/?setup=${encodeURIComponent(JSON.stringify({ system, query, ...start }))}`, inject('address'));
  address.hostname = 'phone.localhost';
  const page = await visitorPage({ path: address.href });
  await page.locator('iframe[name=app]').waitFor();
  return new Phone(page);
}
