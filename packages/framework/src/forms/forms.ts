import { mustBeTold, UserCancellationError } from '../errors/errors';
import { type AnyMessage, messageFieldOf, messageTextOf, type VandrelMessage } from '../messages/messages';
import { NamedRegistry } from '../named-registry/named-registry';
import { type Remover, remover } from '../remover/remover';
import { type FormController, FormState } from './form-state';
import { askToLeave, type LeaveQuestion, waitOrLeave } from './leave-question';
import { requireConsent } from './require-consent';

export { afterPress } from './after-press';
export type { FormControl, FormController } from './form-state';
export { requireConsent } from './require-consent';

/** Something that may hold unsaved work. Without a question of its own it gets the usual one. */
export interface LeaveGuard {
  /** Without it, only its question can tell. */
  isDirty?(): boolean;
  /** Rejects when the user stays. Whoever else wants to leave meanwhile waits for the same answer: it must not ask for `dirtyPrompt` of its own id. */
  prompt?(): Promise<unknown>;
  /** The usual question about it shows, for whoever reports that. It rejects when the user stays. */
  onAsked?(answer: Promise<void>): void;
  /** What it is saving: the questions, also those of others, are about whatever is unsaved once that has ended. */
  saving?(): Promise<unknown> | undefined;
  /** That goes on without it, and tells what becomes of it: whoever doesn't want to wait may leave. */
  savesAlone?: boolean;
  /** Where it stands. Without it, it may be anywhere on the page. */
  place?(): Element | undefined;
}

const mayBeDirty = (guard: LeaveGuard | undefined) => guard !== undefined && (guard.isDirty?.() ?? true);

export type FormIds = string | readonly string[];

type Wish = 'markDirty' | 'markChanged' | 'edit';

let count = 0;

/** Every form on the page by its id, and the one registry of what must be asked before it is left. */
export class FormManager {
  static readonly registeredName = 'FormManager';
  private readonly forms = new NamedRegistry<FormState>();
  private readonly guards = new NamedRegistry<LeaveGuard>();
  /** Asked of forms that are not drawn yet: a screen prepares them while it loads. */
  private readonly wishes = new Map<string, Set<Wish>>();
  /** React takes a form off the page and puts it back: when something in it has to wait, and always in development. */
  private readonly states = new WeakMap<HTMLFormElement, FormState>();
  /** What the user is being asked about: whoever else wants to know waits for the same answer. */
  private readonly questions = new Map<string, Promise<void>>();
  private readonly agreed = new Set<string>();
  private leaves = 0;
  private isPageLeft = false;
  /** What the page is kept for. */
  private readonly ongoing = new Set<Promise<unknown>>();

  constructor(private readonly ask: LeaveQuestion = askToLeave) {}

  isDirty(ids: FormIds): boolean {
    return [ids].flat().some((id) => mayBeDirty(this.guards.get(id)));
  }
  /** Whether `dirtyPrompt` would ask: not about work that the user has just agreed to lose. */
  mustAsk(ids: FormIds): boolean {
    return [ids].flat().some((id) => !this.agreed.has(id) && this.isDirty(id));
  }
  /** As far as it is known without a question. */
  get hasUnsavedWork(): boolean {
    return this.ongoing.size > 0 || this.guards.names.some((id) => this.guards.get(id)?.isDirty?.());
  }
  isValid(ids: FormIds): boolean {
    return [ids].flat().every((id) => this.forms.get(id)?.valid ?? true);
  }
  /** Whether `editForm` has turned its texts into fields. */
  isEditing(id: string): boolean {
    return this.forms.get(id)?.isEditing ?? false;
  }

  setDirty(id: string): void {
    this.agreed.delete(id);
    this.wish(id, 'markDirty');
  }
  /** For what is not changed in a field. Unlike `setDirty` it counts only until it is changed back. */
  setChanged(id: string): void {
    this.wish(id, 'markChanged');
  }
  setPristine(id: string): void {
    for (const wish of ['markDirty', 'markChanged'] as const) this.wishes.get(id)?.delete(wish);
    this.forms.get(id)?.markPristine();
  }
  setUntouched(id: string): void {
    this.forms.get(id)?.markUntouched();
  }
  editForm(id: string): void {
    this.wish(id, 'edit');
  }
  /** Ends the editing: the fields are as they were before. */
  cancelForm(id: string): void {
    this.wishes.delete(id);
    this.forms.get(id)?.cancel();
  }
  resetForm(id: string): void {
    this.setPristine(id);
    this.forms.get(id)?.reset();
  }

  /** Whether a field says what is wrong with it: not before somebody has been in it, or has tried to send the form. */
  isWrong(id: string, name: string): boolean {
    return this.forms.get(id)?.wrong.includes(name) ?? false;
  }
  /** What the service has against a field. */
  refusalOf(id: string, name: string): string | undefined {
    return this.forms.get(id)?.refusals.get(name);
  }
  /** Puts beside its field each message that names one, and hands back the others. */
  refuse<M extends AnyMessage>(id: string, messages: readonly M[]): M[] {
    const form = this.forms.get(id);
    return messages.filter((message) => !form?.refuse(messageFieldOf(message), messageTextOf(message)));
  }
  /** Stands beside a field until the form is sent again, also while the field is changed. */
  note(id: string, name: string, words: string): void {
    this.forms.get(id)?.noteAt(name, words);
  }
  /** How the field that holds `present` would write another value; nothing where only its view could. */
  wordsFor(id: string, name: string, value: unknown, present: unknown): string | undefined {
    return this.forms.get(id)?.wordsFor(name, value, present);
  }
  getFormController(id: string): Promise<FormController> {
    return this.forms.coming(id);
  }

  /** Whether the form may be sent; if not, its errors show and the first has the focus. */
  checkForm(id: string): boolean {
    return this.forms.get(id)?.check() ?? true;
  }

  /**
   * Resolves for clean forms and when the user leaves; rejects when they stay, as they do where something could not be saved that nobody
   * asks about: else they would never read it. Leaving does not clean a form: whoever asked may want to know what was lost.
   */
  async dirtyPrompt(ids: FormIds, message?: VandrelMessage): Promise<void> {
    const saving = [ids].flat().filter((id) => !this.agreed.has(id) && this.guards.get(id)?.saving?.());
    const saved = saving.length > 0 ? await this.whenSaved(saving) : [];
    const open = saved ? [ids].flat() : [ids].flat().filter((id) => !saving.includes(id));
    const asked = open.filter((id) => this.questions.has(id));
    if (asked.length > 0) await Promise.all(asked.map((id) => this.questions.get(id)));
    const dirty = open.filter((id) => !asked.includes(id) && this.mustAsk(id));
    const usual = dirty.filter((id) => !this.guards.get(id)?.prompt);
    const hasFailed = saved?.some((one) => one.status === 'rejected' && mustBeTold(one.reason));
    if (hasFailed && asked.length + usual.length === 0) throw new UserCancellationError('It could not be saved, which shows on the page.');
    if (usual.length > 0) {
      const answer = this.askUsual(usual, message);
      for (const id of usual) this.guards.get(id)?.onAsked?.(answer);
      await this.share(usual, answer);
    }
    for (const id of dirty) {
      if (usual.includes(id) || !this.mustAsk(id)) continue;
      await this.share([id], this.askGuard(id));
    }
  }

  /**
   * Asks for all unsaved work on the page, or for that within an element of it and in dialogs over it; one question serves all that
   * have none of their own.
   */
  mayLeave(within?: Element): Promise<void> {
    const isMeant = (place: Element | undefined) => !within || !place || within.contains(place) || place.closest('.qel-dialog') !== null;
    return this.dirtyPrompt(this.guards.names.filter((id) => isMeant(this.guards.get(id)?.place?.())));
  }

  /** Asks about what is unsaved in a dialog that is to close. What lies beneath it stays. */
  mayClose(dialog: Element): Promise<void> {
    return this.dirtyPrompt(this.guards.names.filter((id) => dialog.contains(this.guards.get(id)?.place?.() ?? null)));
  }

  /** For whoever sends what the form holds: called once that has worked, it leaves only what was entered meanwhile to be saved. */
  startSaving(id: string): () => void {
    return this.forms.get(id)?.startSaving() ?? (() => undefined);
  }

  registerGuard(id: string, guard: LeaveGuard): Remover {
    this.agreed.delete(id);
    return this.guards.add(id, guard);
  }

  /** For what goes on wherever the user is by then, but not without the page: only whoever leaves that waits for it. */
  keepPageFor<T>(work: Promise<T>): Promise<T> {
    this.ongoing.add(work);
    const saving = () => (this.isPageLeft ? work : undefined);
    const end = this.registerGuard(`ongoing-${++count}`, { isDirty: () => false, saving, savesAlone: true });
    return work.finally(() => {
      this.ongoing.delete(work);
      end();
    });
  }

  /** Settles once all of that has ended; nothing where nothing goes on. */
  get whenOver(): Promise<unknown> | undefined {
    return this.ongoing.size > 0 ? Promise.allSettled(this.ongoing) : undefined;
  }

  /**
   * Until this leave ends, nobody is asked twice about work that they have agreed to lose. With the whole page goes what is still to be
   * sent of it.
   */
  startLeave(isOfPage = false): Remover {
    this.leaves += 1;
    this.isPageLeft ||= isOfPage;
    return remover(() => {
      this.leaves -= 1;
      if (this.leaves > 0) return;
      this.agreed.clear();
      this.isPageLeft = false;
    });
  }

  /** For the form on the page: it is known from now on, until it goes. */
  attach(
    id: string,
    element: HTMLFormElement,
    differs?: () => boolean,
    saving?: LeaveGuard['saving'],
    isAsStored?: (name: string) => boolean,
  ): () => void {
    const former = this.states.get(element);
    const form = former?.id === id ? former : new FormState(id, element, () => this.agreed.delete(id), differs, isAsStored);
    this.states.set(element, form);
    for (const wish of this.wishes.get(id) ?? []) form[wish]();
    this.wishes.delete(id);
    const ends = [
      form.connect(),
      this.registerGuard(id, { isDirty: () => form.dirty, saving, savesAlone: true, place: () => element }),
      this.forms.add(id, form),
    ];
    this.nameForms(id);
    return () => {
      for (const end of ends) end();
      this.nameForms(id);
    };
  }

  /** Buttons outside find their form by its id in the page: it belongs to the one that counts. */
  private nameForms(id: string) {
    for (const form of this.forms.all(id)) form.element.id = form === this.forms.get(id) ? id : '';
  }

  /** For the end of a screen: an answer that came too late for its form says nothing about the next one of that name. */
  forgetWishes(): void {
    this.wishes.clear();
  }

  private wish(id: string, wish: Wish) {
    const form = this.forms.get(id);
    if (form) form[wish]();
    else this.wishes.set(id, (this.wishes.get(id) ?? new Set()).add(wish));
  }

  /** What has become of it; nothing where the user has left it to itself. */
  private async whenSaved(ids: readonly string[]) {
    const guards = ids.map((id) => this.guards.get(id));
    const saved = Promise.allSettled(guards.map((guard) => guard?.saving?.()));
    if (!guards.every((guard) => guard?.savesAlone) || (await waitOrLeave(saved, this.isPageLeft))) return saved;
    this.agree(ids);
    // Its form is gone by then, and it still takes the page to save it.
    if (!this.isPageLeft) void this.keepPageFor(saved);
    return undefined;
  }

  private async askUsual(ids: readonly string[], message?: VandrelMessage) {
    if (!(await this.ask(message, () => this.isDirty(ids)))) throw new UserCancellationError('The user stays with unsaved changes.');
    // The usual words are about all unsaved work, those of a message only about its own. Where saving has answered, nobody was asked.
    const isAboutAll = !message && this.isDirty(ids);
    this.agree(isAboutAll ? this.guards.names.filter((id) => !this.guards.get(id)?.prompt) : ids);
  }
  private async askGuard(id: string) {
    await requireConsent(() => this.guards.get(id)?.prompt?.());
    this.agree([id]);
  }

  private async share(ids: readonly string[], answer: Promise<void>) {
    for (const id of ids) this.questions.set(id, answer);
    try {
      await answer;
    } finally {
      for (const id of ids) this.questions.delete(id);
    }
  }

  private agree(ids: readonly string[]) {
    if (this.leaves > 0) for (const id of ids) this.agreed.add(id);
  }
}
