/*
 * Plays a user who types pay, saves it and submits the payroll, and compares what the page says
 * with what was sent and stored. The actions record each typed figure with its tab and place.
 * Requests add the times of sending and the submissions, while the page, its dialogs and its loads
 * move the figures from one state to the next. The final comparison reads the sandbox and relies
 * on all these records, so it has to come last. Each figure has an amount of its own, by which
 * it's recognised in requests and in stored data.
 */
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
    number: '0071 4482',
    name: 'Juniper',
    people: /Alvarez|Bennett|Chowdhury|Dubois|Eriksen|Jankowski|Pellegrini|Tetteh/,
  },
  A10088: {
    number: '0088 1720',
    name: 'Finch Street',
    people: /Abara|Brandt, Tomas|Duarte|Iyer, Ravi|Park, Mina|Sayer, Jude/,
  },
};

/** Returns an amount of money or time in hundredths, without rounding errors. */
const toHundredths = (text) => {
  // "$1,234.50" becomes "1234.50" and then 123450. A missing value counts as 0. Rounding is needed
  // because a product such as 10.03 * 100 may be slightly off a whole number, and the results are
  // compared with ===.
  const digits = String(text ?? 0).replace(/[$,\s]/g, '');
  return Math.round(Number(digits) * 100);
};

/** Returns a record in the format of the remote objects, which list their members. */
const remoteObject = (record) => ({
  attrs: Object.entries(record).map(([name, value]) => ({
    name,
    value: typeof value === 'object' ? remoteObject(value) : value,
  })),
});

/**
 * The user enters pay, saves it, and submits the payroll. In the end, the sandbox must contain each
 * figure in the place where it was typed.
 */
export const payroll = {
  start: 'PAYROLL_HTML',
  users: { admin: ['A10071'] },
  stepCount: 30,
  // The class is declared further down and can't be used while this object is created. The
  // function delays its use until a walk begins.
  begin: (walk) => new PayrollWalk(walk),
};

class PayrollWalk {
  /**
   * The figures that the user has typed. Each has another value, so that it can be found in the
   * sandbox. The `state` is "typed", "replaced", "not accepted", "saved", or "discarded".
   */
  #figures = [];
  /**
   * The submissions by their id, in the order in which they were first seen. A repeated request
   * with the same id doesn't add an entry.
   */
  #submissions = new Map();
  /** For each tab, the total that the user has seen before submitting the payroll. */
  #reviewedTotals = new Map();

  constructor(walk) {
    this.walk = walk;
  }

  // ── Requests ──

  async onAnswer(request, response, sentAt) {
    const { pathname } = new URL(request.url());
    if (pathname.endsWith('/save')) this.#noteSentFigures(request, sentAt);
    if (request.method() === 'POST' && pathname.includes('/payrollsubmissions/'))
      await this.#noteSubmission(request, response);
  }

  /**
   * Finds the typed figures in a request by their amounts alone, wherever they are in its body. A
   * body with 10.01 gives 1001, which belongs to one figure at most. A figure that is sent with
   * several requests collects several times, in the order of the answers.
   */
  #noteSentFigures(request, sentAt) {
    const numbers = request.postData().match(/\b\d+(\.\d+)?\b/g) ?? [];
    const sentValues = new Set(numbers.map(toHundredths));
    for (const figure of this.#figures)
      if (sentValues.has(figure.hundredths)) figure.sentAt.push(sentAt);
  }

  async #noteSubmission(request, response) {
    const { submissionId, replaces } = request.postDataJSON();
    // The response may have any of several formats, but always contains the id.
    const isAccepted = response.ok() && (await response.text()).includes(submissionId);
    const earlier = this.#submissions.get(submissionId);
    if (earlier) {
      // A repeated request may fail after the first one succeeded, or the other way round. Once
      // accepted, a submission stays accepted.
      earlier.isAccepted ||= isAccepted;
      return;
    }
    const tab = request.frame().page();
    // The total is copied now, because a later review in the same tab overwrites it.
    this.#submissions.set(submissionId, {
      tab,
      payrollId: new URL(request.url()).pathname.split('/').at(-1),
      total: this.#reviewedTotals.get(tab),
      replaces,
      isAccepted,
    });
  }

  // ── Figures that aren't saved yet ──

  /** Returns the company and the payroll from the address of the tab. */
  #placeOf(tab) {
    // The address keeps its parameters after the "#". With the client A10071 and a route that
    // contains "123" in quotation marks, the place is "A10071 123". Without a payroll it ends in
    // "undefined", which still differs from the place of each payroll.
    const parameters = new URLSearchParams(new URL(tab.url()).hash.slice(1));
    const payrollId = parameters.get('route')?.match(/"(\d+)"/)?.[1];
    return `${parameters.get('clients')} ${payrollId}`;
  }

  #unsavedFigures(tab) {
    return this.#figures.filter((figure) => figure.tab === tab && figure.state === 'typed');
  }

  /** Changes the state of all unsaved figures of a tab. */
  #settleFigures(tab, state) {
    const figures = this.#unsavedFigures(tab);
    // The time is needed at the end, to tell whether a discarded figure had already been sent
    // before.
    for (const figure of figures) Object.assign(figure, { state, settledAt: Date.now() });
    if (figures.length > 0) this.walk.note(`  ${state}: ${figures.map(({ value }) => value)}`);
  }

  open(tab) {
    tab.on('dialog', (browserDialog) => {
      // The browser's question counts as a warning. The figures are settled here, so the handler
      // below finds none and reports no fault if the page then loads anew.
      if (browserDialog.type() === 'beforeunload') this.#settleFigures(tab, 'discarded');
    });
    tab.on('domcontentloaded', () => {
      // The check must come before the figures are settled, because afterwards none is unsaved.
      if (this.#unsavedFigures(tab).length > 0)
        this.walk.fault('unsaved figures are lost without a warning', tab.url());
      this.#settleFigures(tab, 'discarded');
    });
  }
  close(tab) {
    this.#settleFigures(tab, 'discarded');
  }

  // ── Checks of the page ──

  async check(tab) {
    // The states come first, so that they match the page before anything else is looked at.
    await this.#updateFigures(tab);
    await this.#checkPeople(tab);
    await this.#checkSubmission(tab);
  }

  async #updateFigures(tab) {
    // If another user has submitted the payroll meanwhile, the page discards the figures.
    if (await isAnyVisible(tab.getByText('can no longer be changed')))
      this.#settleFigures(tab, 'discarded');
    const figures = this.#unsavedFigures(tab);
    if (figures.length === 0) return;
    // While the page asks whether to save, its address is already that of the next page.
    if (await isAnyVisible(tab.getByRole('dialog'))) return;
    // The user can only leave the page after they have saved or discarded the figures.
    const hasLeft = figures.some(({ place }) => place !== this.#placeOf(tab));
    // Each of these three signs is enough: another place, a button to submit, or a button that
    // says "Saved". The figures become "saved" because the page says so; whether they really are
    // stored is checked at the end.
    if (
      hasLeft ||
      (await isAnyVisible(button(tab, 'Submit payroll'))) ||
      (await isAnyVisible(button(tab, 'Saved')))
    )
      this.#settleFigures(tab, 'saved');
  }

  async #checkPeople(tab) {
    // The header may show the next company a moment before the page does.
    if (await this.#findForeignName(tab)) await pause(1000);
    // The name is looked up again after the pause, so only a name that is still there is reported.
    const name = await this.#findForeignName(tab);
    if (name) this.walk.fault('people of another company', `${name} at ${tab.url()}`);
  }

  /** Returns the name of a person on the page who isn't from the company in the header. */
  async #findForeignName(tab) {
    const companyButtons = onlyVisible(tab.getByRole('button', { name: /^Company:/ }));
    const header = (await companyButtons.allTextContents()).join();
    if (!header) return undefined;
    // With two companies, the one whose name is missing from the header is the other one. If the
    // header shows "Juniper", the page is searched for people of "Finch Street".
    const otherCompany = Object.values(companies).find(({ name }) => !header.includes(name));
    const text = await tab.locator('main').first().innerText(clickOptions);
    return text.match(otherCompany.people)?.[0];
  }

  async #checkSubmission(tab) {
    const submissions = [...this.#submissions.values()];
    // The user may submit the same payroll more than once from a tab. The message on the page is
    // compared with the latest submission.
    const submission = submissions.findLast(
      (one) => one.tab === tab && this.#placeOf(tab).endsWith(one.payrollId),
    );
    // While the page is busy, its message may still change, so nothing is judged yet.
    if (!submission || (await isAnyVisible(tab.locator(busySelector)))) return;
    const { payrollId, replaces } = submission;
    // Messages outside this element may be about another payroll.
    const main = tab.locator('main');

    const isReportedAsFailed = await isAnyVisible(main.getByText(/Your payroll wasn’t submitted/));
    // A submission that replaces another is left out here.
    if (isReportedAsFailed && submission.isAccepted && !replaces)
      this.walk.fault('reported as not submitted, but submitted', payrollId);

    // Here a submission from any tab counts, because the payroll may have been submitted
    // elsewhere.
    const isAccepted = submissions.some((one) => one.isAccepted && one.payrollId === payrollId);
    if (!isAccepted && (await isAnyVisible(main.getByText('Your payroll is submitted'))))
      this.walk.fault('reported as submitted, but not submitted', payrollId);
  }

  // ── Actions of the user ──

  async act(tab) {
    const { random, note } = this.walk;
    // An open dialog comes first, because it stands between the user and the page.
    if (await isAnyVisible(tab.getByRole('dialog'))) return this.#answerDialog(tab);
    const hasUnsavedFigures = this.#unsavedFigures(tab).length > 0;
    // New figures are typed only after the earlier ones of this tab have been settled, so one
    // round is saved or discarded as a whole.
    const canType = !hasUnsavedFigures && (await isAnyVisible(this.#fieldsOf(tab)));
    if (canType && random.chance(0.7)) return this.#typeFigures(tab);

    const buttonNames = [
      retryButtonName,
      'Show the latest pay',
      'Enter pay',
      'Save',
      'Review and submit',
      'Submit payroll',
      /^(Start payroll|Continue)/,
    ];
    for (const name of buttonNames) {
      const count = await button(tab, name).count();
      // A button that is present is still passed over now and then, so that the walk doesn't take
      // the same path each time. If no button is pressed, the user goes back to the payrolls
      // below.
      if (count === 0 || random.chance(0.2)) continue;
      note(`press ${name}`);
      if (name === 'Enter pay' && random.chance(0.5))
        await tab.getByText('Enter everything myself').click(clickOptions);
      return this.walk.press(tab, button(tab, name).nth(random.upTo(count)));
    }

    note('to payroll');
    const link = onlyVisible(tab.getByRole('link', { name: /^(All payrolls|Payroll)$/ }));
    if (await isAnyVisible(link)) return this.walk.press(tab, link.last());
    await tab.goto('/#?app=PAYROLL_HTML');
  }

  #fieldsOf(tab) {
    const fields = tab.getByRole('group').getByRole('textbox', { name: /(Hours|Units|Amount)$/ });
    return onlyVisible(fields);
  }

  async #typeFigures(tab) {
    const { random, note } = this.walk;
    note('type');
    const fields = this.#fieldsOf(tab);
    for (let left = 1 + random.upTo(6); left > 0; left -= 1) {
      // The fields are counted anew for each figure, since typing may change which of them are
      // visible.
      const field = fields.nth(random.upTo(await fields.count()));
      // The handle stays with this one element, whereas the locator would look up the position
      // again at each step.
      await this.#typeFigure(tab, await field.elementHandle(clickOptions));
    }
  }

  async #typeFigure(tab, field) {
    const { fault, totals } = this.walk;
    const { payee, label } = await field.evaluate((element) => {
      // `closest` doesn't look beyond a shadow root. If the field is inside one, the search for
      // the group starts at the host, otherwise at the field itself.
      const outerElement = element.getRootNode().host ?? element;
      const group = outerElement.closest('[role=group], fieldset');
      const groupLabel = group.getAttribute('aria-label');
      return {
        payee: groupLabel ?? group.querySelector('strong').textContent.trim(),
        label: element.getAttribute('aria-label'),
      };
    });
    // The first figure is 10.01, the second 10.02, and so on. The list never gets shorter, so no
    // amount is used twice.
    const value = (10 + (this.#figures.length + 1) / 100).toFixed(2);
    const figure = {
      tab,
      place: this.#placeOf(tab),
      payee,
      label,
      value,
      hundredths: toHundredths(value),
      state: 'typed',
      sentAt: [],
    };
    await field.click(clickOptions);
    // The search must come before the new figure is added, or it could find that one. The earlier
    // figure is no longer expected to be saved, because its text is about to be overwritten.
    const replaced = this.#unsavedFigures(tab).find(
      (one) => one.payee === payee && one.label === label,
    );
    if (replaced) replaced.state = 'replaced';
    // The figure is recorded before it's typed, so that a request sent in the meantime can already
    // be matched with it.
    this.#figures.push(figure);

    // Selecting the old text makes the typed value replace it instead of being added to it.
    await tab.keyboard.press('ControlOrMeta+a');
    await tab.keyboard.type(value, { delay: 20 });
    const shownValue = await field.inputValue();
    // Amounts are compared and not texts, so a field may show "$10.01" for 10.01.
    if (toHundredths(shownValue) !== figure.hundredths) {
      figure.state = 'not accepted';
      fault(
        'the field contains another text than typed',
        `${payee} ${label}: typed ${value}, shows “${shownValue}”`,
      );
    }
    totals.typed += 1;
  }

  async #answerDialog(tab) {
    const { random, note } = this.walk;
    const text = await dialog(tab).ariaSnapshot(clickOptions);
    note(`dialog “${text.match(/(?:heading|dialog) "([^"]*)/)?.[1]}”`);

    if (text.includes('Save and continue') || text.includes('Leave without saving')) {
      const choices = button(tab, /^(Save and continue|Leave without saving|Stay)$/);
      const choice = choices.nth(random.upTo(await choices.count()));
      const name = await choice.textContent(clickOptions);
      note(`  ${name}`);
      // This must happen before the click. If the click loads a page, figures that are still
      // unsaved would be reported as lost.
      if (name.includes('Leave')) this.#settleFigures(tab, 'discarded');
      const isTwice = name.includes('Save') && random.chance(0.3);
      return this.walk.press(tab, choice, isTwice);
    }

    if (text.includes('Submit this payroll') && random.chance(0.8)) {
      // "Total pay: $1,234.50" gives "$1,234.50", which is kept as 123450.
      const total = text.match(/Total pay[^$]*([$\d,.]+)/)?.[1];
      // The total must be in place before the click, because the request that follows takes it
      // from here.
      this.#reviewedTotals.set(tab, toHundredths(total));
      // The button is sometimes pressed twice, to see whether the payroll is then submitted twice.
      // The last button of that name is taken, since the page behind the dialog may have one too.
      return this.walk.press(tab, button(tab, 'Submit payroll').last(), random.chance(0.5));
    }

    await tab.keyboard.press('Escape');
  }

  disturbances = {
    'a colleague takes over the session': async (tab) => {
      // The place starts with the company, so the part before the space is its id.
      const caid = this.#placeOf(tab).split(' ')[0];
      const fields = {
        QELCaid: { client: companies[caid]?.number },
        sessionStealing: true,
        userId: 'staff',
      };
      await this.walk.services.ask(
        'staff',
        '/landing_remote/do/json/clientAccessRemote/openClient',
        { params: [remoteObject(fields)] },
      );
    },
  };

  // ── Comparison with the sandbox at the end ──

  async compare() {
    for (const [caid, { number }] of Object.entries(companies)) {
      const ask = async (path, data) => {
        const separator = path.includes('?') ? '&' : '?';
        const client = `cltacctnbrs=ca:${encodeURIComponent(number)}`;
        const address = `/payroll-rem/${path}${separator}${client}`;
        const answer = await this.walk.services.ask('admin', address, data);
        return answer.data;
      };
      for (const { primaryId, payPeriodStatusType } of await ask('payperiods?size=200&page=0')) {
        // Payrolls with this status are left out of the whole comparison.
        if (payPeriodStatusType.id === 'RELEASED') continue;
        const payrollId = primaryId.entityKey;
        const payees = await ask(`payees/${payrollId}`);
        const pks = payees.map(({ pk }) => pk);
        const payeesWithChecks = await ask(`payees/${payrollId}/checks`, { pks });
        // The place must have the same form as the one from the address of the tab, or no figure
        // would be found.
        this.#compareFigures(`${caid} ${payrollId}`, payeesWithChecks);
        await this.#compareSubmission(payrollId, ask);
      }
    }
  }

  async #compareSubmission(payrollId, ask) {
    const { fault, totals } = this.walk;
    const submissions = [...this.#submissions.values()].filter(
      (one) => one.payrollId === payrollId && one.isAccepted,
    );
    if (submissions.length === 0) return;
    totals.submitted += 1;
    // A submission that replaces an earlier one is no duplicate. Only two or more accepted ones
    // without `replaces` are a fault.
    const originals = submissions.filter(({ replaces }) => !replaces);
    if (originals.length > 1) fault('submitted twice', payrollId);

    const { payrollTotal, vendorTotalDecimal } = await ask(
      `loadPayrollTotals?payperiodid=${payrollId}`,
    );
    // Each part is converted before they are added: "1,200.50" and "300" give 120050 + 30000 =
    // 150050.
    const total = toHundredths(payrollTotal.earningsDecimal) + toHundredths(vendorTotalDecimal);
    const reviewedTotal = submissions[0].total;
    if (total !== reviewedTotal)
      fault(
        'submitted with other figures than reviewed',
        `${payrollId}: ${reviewedTotal}, now ${total}`,
      );
  }

  #compareFigures(place, payees) {
    // The comparison goes both ways. Stored values are checked for figures that shouldn't be
    // there, and saved figures for values that are missing.
    const storedValues = this.#storedValues(place, payees);
    for (const [field, value] of storedValues) this.#checkStoredValue(place, field, value);
    const savedFigures = this.#figures.filter(
      (figure) => figure.state === 'saved' && figure.place === place,
    );
    for (const figure of savedFigures) {
      this.#checkSavedFigure(figure, storedValues.get(`${figure.payee} ${figure.label}`));
      this.walk.totals.saved += 1;
    }
  }

  /** Returns the stored value of each field, in hundredths. */
  #storedValues(place, payees) {
    const storedValues = new Map();
    for (const { worker, agencyInfo, checks } of payees) {
      const { companyName, partyName } = worker?.demographics ?? {};
      // The names must read as they do on the page, because payee and label together are the key.
      // An agency comes first, then a company, then a person as "Last, First".
      const payee =
        agencyInfo?.name ?? companyName ?? `${partyName.lastName}, ${partyName.firstName}`;
      if (checks.length > 1) this.walk.fault('a payee has a second check', `${place} ${payee}`);
      for (const { amount, payComponents } of checks) {
        if (agencyInfo)
          storedValues.set(`${payee} ${agencyInfo.agencyType}: Amount`, toHundredths(amount));
        for (const { name, hours, units, overrideAmount } of payComponents) {
          storedValues.set(`${payee} ${name}: Hours`, toHundredths(hours));
          storedValues.set(`${payee} ${name}: Units`, toHundredths(units));
          storedValues.set(`${payee} ${name}: Amount`, toHundredths(overrideAmount));
        }
      }
    }
    return storedValues;
  }

  /** Reports a stored figure that was typed elsewhere, or that the user has discarded. */
  #checkStoredValue(place, field, value) {
    // A value that equals no typed figure was there before or came from someone else, and is
    // ignored.
    const figure = this.#figures.find(({ hundredths }) => hundredths === value);
    if (!figure) return;
    const stored = `${place} ${field}`;
    const typed = `${figure.place} ${figure.payee} ${figure.label}`;
    if (stored !== typed)
      this.walk.fault(
        'a figure in another place',
        `${figure.value} typed at ${typed}, stored at ${stored}`,
      );
    // A figure may have been sent with an earlier request and discarded only afterwards. It may
    // then be stored, and that is no fault.
    const wasSentBefore = figure.sentAt.some((time) => time <= figure.settledAt);
    if (figure.state === 'discarded' && !wasSentBefore)
      this.walk.fault('discarded, but stored', stored);
  }

  /** Reports a saved figure that is no longer stored, unless a later one has replaced it. */
  #checkSavedFigure(figure, storedValue) {
    const { place, payee, label, value } = figure;
    const figuresOfField = this.#figures.filter(
      (one) => one.place === place && one.payee === payee && one.label === label,
    );
    // The figure itself, or a later one from any tab.
    const isExpected = figuresOfField.some(
      (one) => one.hundredths === storedValue && one.sentAt.at(-1) >= figure.sentAt[0],
    );
    if (!isExpected)
      this.walk.fault(
        'reported as saved, but not stored',
        `${place} ${payee} ${label}: ${value}, stored is ${storedValue / 100}`,
      );
  }
}
