import {
  busySelector,
  button,
  clickOptions,
  dialog,
  isAnyVisible,
  onlyVisible,
  pause,
  retryButtonName,
} from '../page.mjs';

const companies = {
  A10071: {
    id: '0071 4482',
    name: 'Juniper',
    people: /Alvarez|Bennett|Chowdhury|Dubois|Eriksen|Jankowski|Pellegrini|Tetteh/,
  },
  A10088: {
    id: '0088 1720',
    name: 'Finch Street',
    people: /Abara|Brandt, Tomas|Duarte|Iyer, Ravi|Park, Mina|Sayer, Jude/,
  },
};
const cents = (text) => Math.round(Number(String(text ?? 0).replace(/[$,\s]/g, '')) * 100);
const remoteObject = (record) => ({
  attrs: Object.entries(record).map(([name, value]) => ({
    name,
    value: typeof value === 'object' ? remoteObject(value) : value,
  })),
});

/** Types pay, saves and submits it, and finds each figure where it belongs. */
export const payroll = {
  start: 'PAYROLL_HTML',
  users: { admin: ['A10071'] },
  steps: 30,
  begin: (walk) => new PayrollWalk(walk),
};

class PayrollWalk {
  /**
   * Each figure is typed once, so the place where the sandbox holds it says whether it belongs
   * there.
   */
  #figures = [];
  #submissions = new Map();
  /** By tab: the total that the review has shown. */
  #reviewed = new Map();

  constructor(walk) {
    this.walk = walk;
  }

  // ── What it has sent ──

  async onAnswer(request, response, sentAt) {
    const path = new URL(request.url()).pathname;
    if (path.endsWith('/save')) {
      const sent = new Set(
        request
          .postData()
          .match(/\b\d+(\.\d+)?\b/g)
          ?.map(cents),
      );
      for (const figure of this.#figures) if (sent.has(figure.cents)) figure.sentAt.push(sentAt);
    }
    if (request.method() !== 'POST' || !path.includes('/payrollsubmissions/')) return;
    const { submissionId, replaces } = request.postDataJSON();
    // In whichever form it answers.
    const isTaken = response.ok() && (await response.text()).includes(submissionId);
    const tab = request.frame().page();
    const former = this.#submissions.get(submissionId);
    const known = former ?? {
      tab,
      payroll: path.split('/').at(-1),
      total: this.#reviewed.get(tab),
      replaces,
    };
    this.#submissions.set(submissionId, { ...known, isTaken: isTaken || known.isTaken });
  }

  // ── What is typed, and not saved yet ──

  /** The company and the payroll that the address names. */
  #placeOf(tab) {
    const query = new URLSearchParams(new URL(tab.url()).hash.slice(1));
    return `${query.get('clients')} ${query.get('route')?.match(/"(\d+)"/)?.[1]}`;
  }
  #unsaved(tab) {
    return this.#figures.filter((figure) => figure.tab === tab && figure.state === 'typed');
  }
  #settleFigures(tab, state) {
    const some = this.#unsaved(tab);
    for (const figure of some) Object.assign(figure, { state, at: Date.now() });
    if (some.length > 0) this.walk.note(`  ${state}: ${some.map(({ value }) => value)}`);
  }
  open(tab) {
    tab.on(
      'dialog',
      (question) => question.type() === 'beforeunload' && this.#settleFigures(tab, 'given up'),
    );
    tab.on('domcontentloaded', () => {
      if (this.#unsaved(tab).length > 0)
        this.walk.fault('unsaved figures gone without a question', tab.url());
      this.#settleFigures(tab, 'given up');
    });
  }
  close(tab) {
    this.#settleFigures(tab, 'given up');
  }

  async check(tab) {
    // Somebody has submitted the payroll meanwhile, and the page says so.
    if (await isAnyVisible(tab.getByText('can no longer be changed')))
      this.#settleFigures(tab, 'given up');
    // Whoever has got away from unsaved pay without giving it up, has saved it. The address is
    // ahead of a question.
    const isAsked = await isAnyVisible(tab.getByRole('dialog'));
    const unsaved = this.#unsaved(tab);
    const isElsewhere =
      unsaved.some(({ place }) => place !== this.#placeOf(tab)) ||
      (await isAnyVisible(button(tab, 'Submit payroll')));
    if (
      !isAsked &&
      unsaved.length > 0 &&
      (isElsewhere || (await isAnyVisible(button(tab, 'Saved'))))
    )
      this.#settleFigures(tab, 'saved');
    await this.#checkPeople(tab);
    await this.#checkSubmission(tab);
  }

  async #checkPeople(tab) {
    const foreign = async () => {
      const texts = await onlyVisible(
        tab.getByRole('button', { name: /^Company:/ }),
      ).allTextContents();
      const header = texts.join();
      const other = Object.values(companies).find(({ name }) => !header.includes(name));
      return (
        header &&
        (await tab.locator('main').first().innerText(clickOptions)).match(other.people)?.[0]
      );
    };
    // For a moment, the header may be ahead.
    if (await foreign()) await pause(1000);
    const name = await foreign();
    if (name) this.walk.fault('another company’s people', `${name} at ${tab.url()}`);
  }

  async #checkSubmission(tab) {
    const all = [...this.#submissions.values()];
    const mine = all.findLast((one) => one.tab === tab && this.#placeOf(tab).endsWith(one.payroll));
    if (!mine || (await isAnyVisible(tab.locator(busySelector)))) return;
    // Toasts and dialogs may tell of another payroll.
    const told = tab.locator('main');
    if (
      mine.isTaken &&
      !mine.replaces &&
      (await isAnyVisible(told.getByText(/Your payroll wasn’t submitted/)))
    )
      this.walk.fault('told that it is not submitted, but it is', mine.payroll);
    const isTaken = all.some((one) => one.isTaken && one.payroll === mine.payroll);
    if (!isTaken && (await isAnyVisible(told.getByText('Your payroll is submitted'))))
      this.walk.fault('told submitted, but it is not', mine.payroll);
  }

  // ── What somebody does ──

  async act(tab) {
    const { random } = this.walk;
    if (await isAnyVisible(tab.getByRole('dialog'))) return this.#answer(tab);
    const canType = this.#unsaved(tab).length === 0 && (await isAnyVisible(this.#fieldsOf(tab)));
    if (canType && random.chance(0.7)) return this.#type(tab);
    const choices = [
      retryButtonName,
      'Show the latest pay',
      'Enter pay',
      'Save',
      'Review and submit',
      'Submit payroll',
      /^(Start payroll|Continue)/,
    ];
    for (const name of choices) {
      const count = await button(tab, name).count();
      if (count === 0 || random.chance(0.2)) continue;
      this.walk.note(`press ${name}`);
      if (name === 'Enter pay' && random.chance(0.5))
        await tab.getByText('Enter everything myself').click(clickOptions);
      return this.walk.press(tab, button(tab, name).nth(random.upTo(count)));
    }
    this.walk.note('to payroll');
    const link = onlyVisible(tab.getByRole('link', { name: /^(All payrolls|Payroll)$/ }));
    if (await isAnyVisible(link)) return this.walk.press(tab, link.last());
    await tab.goto('/#?app=PAYROLL_HTML');
  }

  #fieldsOf(tab) {
    return onlyVisible(
      tab.getByRole('group').getByRole('textbox', { name: /(Hours|Units|Amount)$/ }),
    );
  }

  async #type(tab) {
    const { random, note, fault, totals } = this.walk;
    note('type');
    const fields = this.#fieldsOf(tab);
    for (let times = 1 + random.upTo(6); times > 0; times -= 1) {
      const field = await fields.nth(random.upTo(await fields.count())).elementHandle(clickOptions);
      const [payee, label] = await field.evaluate((element) => {
        const group = (element.getRootNode().host ?? element).closest('[role=group], fieldset');
        return [
          group.getAttribute('aria-label') ?? group.querySelector('strong').textContent.trim(),
          element.getAttribute('aria-label'),
        ];
      });
      const value = (10 + (this.#figures.length + 1) / 100).toFixed(2);
      const figure = {
        tab,
        place: this.#placeOf(tab),
        payee,
        label,
        value,
        cents: cents(value),
        state: 'typed',
        sentAt: [],
      };
      await field.click(clickOptions);
      const former = this.#unsaved(tab).find((one) => one.payee === payee && one.label === label);
      if (former) former.state = 'typed over';
      this.#figures.push(figure);
      await tab.keyboard.press('ControlOrMeta+a');
      await tab.keyboard.type(value, { delay: 20 });
      if (cents(await field.inputValue()) !== figure.cents) {
        figure.state = 'not taken';
        fault(
          'keys went elsewhere',
          `${payee} ${label}: typed ${value}, shows “${await field.inputValue()}”`,
        );
      }
      totals.typed += 1;
    }
  }

  async #answer(tab) {
    const { random, note } = this.walk;
    const text = await dialog(tab).ariaSnapshot(clickOptions);
    note(`dialog “${text.match(/(?:heading|dialog) "([^"]*)/)?.[1]}”`);
    if (text.includes('Save and continue') || text.includes('Leave without saving')) {
      const choices = button(tab, /^(Save and continue|Leave without saving|Stay)$/);
      const choice = choices.nth(random.upTo(await choices.count()));
      const name = await choice.textContent(clickOptions);
      note(`  ${name}`);
      if (name.includes('Leave')) this.#settleFigures(tab, 'given up');
      return this.walk.press(tab, choice, name.includes('Save') && random.chance(0.3));
    }
    if (text.includes('Submit this payroll') && random.chance(0.8)) {
      this.#reviewed.set(tab, cents(text.match(/Total pay[^$]*([$\d,.]+)/)?.[1]));
      return this.walk.press(tab, button(tab, 'Submit payroll').last(), random.chance(0.5));
    }
    await tab.keyboard.press('Escape');
  }

  disturbances = {
    'a colleague takes the client over': async (tab) => {
      const client = companies[this.#placeOf(tab).split(' ')[0]]?.id;
      const fields = { QELCaid: { client }, sessionStealing: true, userId: 'staff' };
      await this.walk.services.ask(
        'staff',
        '/landing_remote/do/json/clientAccessRemote/openClient',
        { params: [remoteObject(fields)] },
      );
    },
  };

  // ── What the sandbox holds in the end ──

  async compare() {
    const { services, fault, totals } = this.walk;
    for (const [caid, { id: client }] of Object.entries(companies)) {
      const ask = async (path, data) => {
        const address = `/payroll-rem/${path}${path.includes('?') ? '&' : '?'}cltacctnbrs=ca:${encodeURIComponent(client)}`;
        return (await services.ask('admin', address, data)).data;
      };
      for (const { primaryId, payPeriodStatusType } of await ask('payperiods?size=200&page=0')) {
        const payroll = primaryId.entityKey;
        if (payPeriodStatusType.id === 'RELEASED') continue;
        const payees = await ask(`payees/${payroll}`);
        this.#compareFigures(
          `${caid} ${payroll}`,
          await ask(`payees/${payroll}/checks`, { pks: payees.map(({ pk }) => pk) }),
        );
        const taken = [...this.#submissions.values()].filter(
          (one) => one.payroll === payroll && one.isTaken,
        );
        if (taken.length === 0) continue;
        totals.submitted += 1;
        if (taken.filter((one) => !one.replaces).length > 1) fault('submitted twice', payroll);
        const { payrollTotal, vendorTotalDecimal } = await ask(
          `loadPayrollTotals?payperiodid=${payroll}`,
        );
        const total = cents(payrollTotal.earningsDecimal) + cents(vendorTotalDecimal);
        if (total !== taken[0].total)
          fault(
            'submitted with other figures than reviewed',
            `${payroll}: ${taken[0].total}, now ${total}`,
          );
      }
    }
  }

  #compareFigures(place, payees) {
    const { fault, totals } = this.walk;
    const held = new Map();
    for (const { worker, agencyInfo, checks } of payees) {
      const { companyName, partyName } = worker?.demographics ?? {};
      const payee =
        agencyInfo?.name ?? companyName ?? `${partyName.lastName}, ${partyName.firstName}`;
      if (checks.length > 1) fault('a payee has a second check', `${place} ${payee}`);
      for (const { amount, payComponents } of checks) {
        if (agencyInfo) held.set(`${payee} ${agencyInfo.agencyType}: Amount`, cents(amount));
        for (const { name, hours, units, overrideAmount } of payComponents)
          for (const [unit, value] of Object.entries({
            Hours: hours,
            Units: units,
            Amount: overrideAmount,
          }))
            held.set(`${payee} ${name}: ${unit}`, cents(value));
      }
    }
    for (const [key, value] of held) {
      const figure = this.#figures.find((one) => one.cents === value);
      if (!figure) continue;
      if (`${figure.place} ${figure.payee} ${figure.label}` !== `${place} ${key}`)
        fault(
          'a figure in another place',
          `${figure.value} typed at ${figure.place} ${figure.payee}, held at ${place} ${key}`,
        );
      if (figure.state === 'given up' && figure.sentAt.every((time) => time > figure.at))
        fault('kept, though given up', `${place} ${key}`);
    }
    for (const figure of this.#figures.filter(
      (one) => one.state === 'saved' && one.place === place,
    )) {
      const value = held.get(`${figure.payee} ${figure.label}`);
      const isSame = (one) =>
        one.place === place && one.payee === figure.payee && one.label === figure.label;
      // Another tab, or the same one later, may have written over it.
      const since = figure.sentAt[0];
      if (
        !this.#figures.some(
          (one) => isSame(one) && one.cents === value && one.sentAt.at(-1) >= since,
        )
      )
        fault(
          'a figure that was told saved is lost',
          `${place} ${figure.payee} ${figure.label}: ${figure.value}, holds ${value / 100}`,
        );
      totals.saved += 1;
    }
  }
}
