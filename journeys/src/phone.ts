import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import type { PhoneControls, PhoneSetup } from '@vandrel/sandbox/phone/controls';
import type { Frame, Page } from 'playwright-core';
import { inject } from 'vitest';
import { visitorPage } from './walk';

interface PhoneOptions extends Partial<PhoneSetup> {
  /** The link that opens the app. */
  link?: string;
  /** The query of the portal's address, such as "?lang=es". */
  query?: string;
}

type PhoneAction = {
  [Name in keyof PhoneControls]: PhoneControls[Name] extends (...given: any[]) => void
    ? Name
    : never;
}[keyof PhoneControls];
type PhoneState = Exclude<keyof PhoneControls, PhoneAction>;

/** The simulated phone. It is 390 pixels wide, and has its own sandbox and cookies. */
export class Phone {
  constructor(
    /** The page with the phone and its control panel. */
    readonly page: Page,
  ) {}

  /**
   * The app's page, for example `button(phone.portal, 'Sign in')`. Each start of the app creates a
   * new one, so don't keep it.
   */
  get portal(): Frame {
    return this.page.frame('app')!;
  }

  /**
   * Runs an action of the control panel: `phone.do('leave')`, `phone.do('follow', 'https://…')`.
   */
  async do<Name extends PhoneAction>(
    name: Name,
    ...given: Parameters<PhoneControls[Name]>
  ): Promise<void> {
    await this.page.evaluate(([called, values]) => (globalThis as any).phone[called](...values), [
      name,
      given,
    ] as const);
    if (!this.portal)
      await this.page.waitForEvent('framenavigated', (frame) => frame.name() === 'app');
  }
  /**
   * Returns a state of the phone, such as the addresses that it has `opened`, or what is `stored`
   * in its keychain.
   */
  read<Name extends PhoneState>(name: Name): Promise<PhoneControls[Name]> {
    return this.page.evaluate((state) => (globalThis as any).phone[state], name as string);
  }

  /** Accepts the phone's question for a fingerprint or face, when it appears. */
  accept = () => this.press('Accept');
  cancel = () => this.press('Cancel');
  /** Clicks a button in the phone's dialog, when it appears. The focus stays in the portal. */
  press = (name: string) =>
    this.question.getByRole('button', { name, exact: true }).dispatchEvent('click');
  /** The phone's own dialog, in front of the app. */
  get question() {
    return this.page.getByRole('dialog').last();
  }

  async leaveAndComeBack() {
    await this.do('leave');
    await this.do('comeBack');
  }

  addServiceCondition = (condition: ServiceCondition) =>
    this.send('/sandbox/conditions', condition);
  /** Changes the password as if in another browser. The phone doesn't notice it. */
  changePassword = (username: string, password: string) =>
    this.send('/sandbox/password', { username, password });
  endSession = () =>
    this.page.evaluate(() =>
      fetch('/sandbox/sessions', { method: 'DELETE' }).then(() => undefined),
    );
  /** Returns the code from the latest text message or call. */
  code = (): Promise<string> =>
    this.page.evaluate(async () => {
      const letters: { text?: string }[] = await (await fetch('/sandbox/outbox')).json();
      return letters.flatMap(({ text }) => text?.match(/\b\d{6}\b/)?.[0] ?? []).at(-1) ?? '';
    });

  private send = (address: string, body: unknown) =>
    this.page.evaluate(
      ([to, data]) =>
        fetch(to, { method: 'POST', body: JSON.stringify(data) }).then(() => undefined),
      [address, body] as const,
    );
}

export async function openPhone(
  system: PhoneSetup['system'],
  { query = '', ...options }: PhoneOptions = {},
): Promise<Phone> {
  const address = new URL('/sandbox/phone/', inject('address'));
  address.hostname = 'phone.localhost';
  address.searchParams.set('setup', JSON.stringify({ system, query, ...options }));
  const page = await visitorPage({ path: address.href });
  await page.locator('iframe[name=app]').waitFor();
  return new Phone(page);
}
