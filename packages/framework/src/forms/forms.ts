import { mustBeShown, UserCancellationError } from '../errors/errors';
import {
  type AnyMessage,
  messageFieldOf,
  messageTextOf,
  type VandrelMessage,
} from '../messages/messages';
import { NamedRegistry } from '../named-registry/named-registry';
import { type Remover, remover } from '../remover/remover';
import { type FormChecks, type FormController, FormState } from './form-state';
import { askToLeave, type LeaveQuestion, waitOrLeave } from './leave-question';
import { requireConsent } from './require-consent';

export { afterPress } from './after-press';
export type { FormControl, FormController } from './form-state';
export { requireConsent } from './require-consent';

/**
 * Something that may contain unsaved changes. Without a `prompt`, the user gets the default
 * question.
 */
export interface LeaveGuard {
  /**
   * Returns whether there are unsaved changes. Without it, `prompt` is always called, because only
   * that can tell.
   */
  isDirty?(): boolean;
  /**
   * Asks the user, and rejects if they stay. Other callers that ask meanwhile wait for the same
   * answer. So it must not call `dirtyPrompt` with its own id.
   */
  prompt?(): Promise<unknown>;
  /**
   * Called when the default question about these changes is shown. `answer` rejects if the user
   * stays.
   */
  onLeaveQuestion?(answer: Promise<void>): void;
  /**
   * Returns the running save, if there is one. All questions wait for it, and are then about what
   * is still unsaved.
   */
  saving?(): Promise<unknown> | undefined;
  /**
   * True if saving continues after the user has left, and its result is shown wherever they are.
   * The user may then leave without waiting.
   */
  savesAlone?: boolean;
  /**
   * Returns the element that contains the changes. Without it, they may be anywhere on the page.
   */
  place?(): Element | undefined;
}

const mayBeDirty = (guard: LeaveGuard | undefined) =>
  guard !== undefined && (guard.isDirty?.() ?? true);

export type FormIds = string | readonly string[];

type FormCall = 'markDirty' | 'markChanged' | 'edit';

let count = 0;

/**
 * Manages all forms on the page by their ids, and asks about unsaved changes before the user
 * leaves.
 */
export class FormManager {
  static readonly registeredName = 'FormManager';
  private readonly forms = new NamedRegistry<FormState>();
  private readonly guards = new NamedRegistry<LeaveGuard>();
  /** Calls for forms that aren't drawn yet. A screen may prepare its forms while it loads. */
  private readonly pendingCalls = new Map<string, Set<FormCall>>();
  /**
   * The state of each form element. React removes a form from the page and adds it again if
   * something in it has to load, and always in development.
   */
  private readonly states = new WeakMap<HTMLFormElement, FormState>();
  /** The questions that are open now, by id. Other callers wait for the same answer. */
  private readonly questions = new Map<string, Promise<void>>();
  private readonly agreedIds = new Set<string>();
  private leaves = 0;
  private isPageLeft = false;
  /** Work for which the page has to stay open. */
  private readonly ongoing = new Set<Promise<unknown>>();

  constructor(private readonly ask: LeaveQuestion = askToLeave) {}

  isDirty(ids: FormIds): boolean {
    return [ids].flat().some((id) => mayBeDirty(this.guards.get(id)));
  }
  /**
   * Returns whether `dirtyPrompt` would ask. It doesn't ask again about changes that the user has
   * just agreed to lose.
   */
  mustAsk(ids: FormIds): boolean {
    return [ids].flat().some((id) => !this.agreedIds.has(id) && this.isDirty(id));
  }
  /** True if there are unsaved changes, as far as this is known without asking the user. */
  get hasUnsavedWork(): boolean {
    return (
      this.ongoing.size > 0 || this.guards.names.some((id) => this.guards.get(id)?.isDirty?.())
    );
  }
  isValid(ids: FormIds): boolean {
    return [ids].flat().every((id) => this.forms.get(id)?.valid ?? true);
  }
  /** Returns whether `editForm` has switched the form from texts to fields. */
  isEditing(id: string): boolean {
    return this.forms.get(id)?.isEditing ?? false;
  }

  setDirty(id: string): void {
    this.agreedIds.delete(id);
    this.wish(id, 'markDirty');
  }
  /**
   * Marks a form as changed, for changes outside its fields. Unlike with `setDirty`, the form
   * counts as unchanged again once the user has undone them.
   */
  setChanged(id: string): void {
    this.wish(id, 'markChanged');
  }
  setPristine(id: string): void {
    for (const callOrRemember of ['markDirty', 'markChanged'] as const)
      this.pendingCalls.get(id)?.delete(callOrRemember);
    this.forms.get(id)?.markPristine();
  }
  setUntouched(id: string): void {
    this.forms.get(id)?.markUntouched();
  }
  editForm(id: string): void {
    this.wish(id, 'edit');
  }
  /** Ends the editing, and restores the previous values. */
  cancelForm(id: string): void {
    this.pendingCalls.delete(id);
    this.forms.get(id)?.cancel();
  }
  resetForm(id: string): void {
    this.setPristine(id);
    this.forms.get(id)?.reset();
  }

  /**
   * Returns whether a field shows an error. It does so after the user has left it, or has tried to
   * send the form.
   */
  isWrong(id: string, name: string): boolean {
    return this.forms.get(id)?.wrong.includes(name) ?? false;
  }
  /** Returns the message of the service about a field. */
  refusalOf(id: string, name: string): string | undefined {
    return this.forms.get(id)?.refusals.get(name);
  }
  /** Shows the messages that name a field next to that field. Returns the other messages. */
  refuse<M extends AnyMessage>(id: string, messages: readonly M[]): M[] {
    const form = this.forms.get(id);
    return messages.filter(
      (message) => !form?.refuse(messageFieldOf(message), messageTextOf(message)),
    );
  }
  /** Shows a text next to a field until the form is sent again, even if the field is changed. */
  note(id: string, name: string, words: string): void {
    this.forms.get(id)?.showNote(name, words);
  }
  /**
   * Returns how a field would display another value. `present` is the value that it contains now.
   * Undefined if only the field's view knows that.
   */
  displayTextFor(id: string, name: string, value: unknown, present: unknown): string | undefined {
    return this.forms.get(id)?.displayTextFor(name, value, present);
  }
  getFormController(id: string): Promise<FormController> {
    return this.forms.coming(id);
  }

  /**
   * Returns whether the form is valid. If not, its errors are shown, and the first invalid field
   * gets the focus.
   */
  checkForm(id: string): boolean {
    return this.forms.get(id)?.check() ?? true;
  }

  /**
   * Asks the user about unsaved changes. Resolves if there are none or the user leaves, and rejects
   * if they stay. It also rejects if a save has just failed and no question would follow, because
   * the user would never see the error. The forms keep their changes, so that callers can report
   * what was lost.
   */
  async dirtyPrompt(ids: FormIds, message?: VandrelMessage): Promise<void> {
    const all = [ids].flat();
    const saving = all.filter((id) => !this.agreedIds.has(id) && this.guards.get(id)?.saving?.());
    const saveResults = saving.length > 0 ? await this.whenSaved(saving) : [];
    // If the user leaves without waiting, there is nothing more to ask about these saves.
    const undecided = saveResults ? all : all.filter((id) => !saving.includes(id));
    const alreadyAsked = undecided.filter((id) => this.questions.has(id));
    if (alreadyAsked.length > 0)
      await Promise.all(alreadyAsked.map((id) => this.questions.get(id)));
    const dirty = undecided.filter((id) => !alreadyAsked.includes(id) && this.mustAsk(id));
    const withoutPrompt = dirty.filter((id) => !this.guards.get(id)?.prompt);
    const hasFailed = saveResults?.some(
      (one) => one.status === 'rejected' && mustBeShown(one.reason),
    );
    if (hasFailed && alreadyAsked.length + withoutPrompt.length === 0)
      throw new UserCancellationError('It could not be saved, which shows on the page.');
    if (withoutPrompt.length > 0) {
      const answer = this.askDefault(withoutPrompt, message);
      for (const id of withoutPrompt) this.guards.get(id)?.onLeaveQuestion?.(answer);
      await this.shareAnswer(withoutPrompt, answer);
    }
    for (const id of dirty) {
      if (withoutPrompt.includes(id) || !this.mustAsk(id)) continue;
      await this.shareAnswer([id], this.askGuard(id));
    }
  }

  /**
   * Asks about all unsaved changes on the page, or only about those inside an element and in
   * dialogs. All changes without their own `prompt` share one question.
   */
  mayLeave(within?: Element): Promise<void> {
    const isMeant = (place: Element | undefined) =>
      !within || !place || within.contains(place) || place.closest('.qel-dialog') !== null;
    return this.dirtyPrompt(
      this.guards.names.filter((id) => isMeant(this.guards.get(id)?.place?.())),
    );
  }

  /**
   * Asks about the unsaved changes in a dialog before it closes. Changes on the page below aren't
   * affected.
   */
  mayClose(dialog: Element): Promise<void> {
    return this.dirtyPrompt(
      this.guards.names.filter((id) => dialog.contains(this.guards.get(id)?.place?.() ?? null)),
    );
  }

  /**
   * Call this before sending the form, and the returned function after that has succeeded. The form
   * then counts as saved, unless the user has entered something meanwhile.
   */
  startSaving(id: string): () => void {
    return this.forms.get(id)?.startSaving() ?? (() => undefined);
  }

  registerGuard(id: string, guard: LeaveGuard): Remover {
    this.agreedIds.delete(id);
    return this.guards.add(id, guard);
  }

  /**
   * Keeps the page open for work that continues after the user has left the screen. Only leaving
   * the whole page waits for it.
   */
  keepPageFor<T>(work: Promise<T>): Promise<T> {
    this.ongoing.add(work);
    const saving = () => (this.isPageLeft ? work : undefined);
    const end = this.registerGuard(`ongoing-${++count}`, {
      isDirty: () => false,
      saving,
      savesAlone: true,
    });
    return work.finally(() => {
      this.ongoing.delete(work);
      end();
    });
  }

  /** Resolves when all such work has ended. Undefined if there is none. */
  get ongoingWorkEnd(): Promise<unknown> | undefined {
    return this.ongoing.size > 0 ? Promise.allSettled(this.ongoing) : undefined;
  }

  /**
   * Starts an attempt to leave. Until it ends, the user isn't asked again about changes that they
   * have agreed to lose. With `isPageLeft` the user leaves the whole page, which would also stop
   * running saves.
   */
  startLeave({ isPageLeft = false } = {}): Remover {
    this.leaves += 1;
    this.isPageLeft ||= isPageLeft;
    return remover(() => {
      this.leaves -= 1;
      if (this.leaves > 0) return;
      this.agreedIds.clear();
      this.isPageLeft = false;
    });
  }

  /** Adds a form that is now on the page. Returns a function that removes it. */
  attach(
    id: string,
    element: HTMLFormElement,
    { saving, ...checks }: FormChecks & Pick<LeaveGuard, 'saving'> = {},
  ): () => void {
    const former = this.states.get(element);
    const form =
      former?.id === id
        ? former
        : new FormState(id, element, () => this.agreedIds.delete(id), checks);
    this.states.set(element, form);
    for (const wish of this.pendingCalls.get(id) ?? []) form[wish]();
    this.pendingCalls.delete(id);
    const ends = [
      form.connect(),
      this.registerGuard(id, {
        isDirty: () => form.dirty,
        saving,
        savesAlone: true,
        place: () => element,
      }),
      this.forms.add(id, form),
    ];
    this.nameForms(id);
    return () => {
      for (const end of ends) end();
      this.nameForms(id);
    };
  }

  /**
   * Buttons outside a form find it by the id of its element. If several forms have the same id,
   * only the current one keeps it.
   */
  private nameForms(id: string) {
    for (const form of this.forms.all(id)) form.element.id = form === this.forms.get(id) ? id : '';
  }

  /**
   * Call this when a screen closes. A late response for its form must not affect the next form with
   * the same id.
   */
  forgetPendingCalls(): void {
    this.pendingCalls.clear();
  }

  private wish(id: string, wish: FormCall) {
    const form = this.forms.get(id);
    if (form) form[wish]();
    else this.pendingCalls.set(id, (this.pendingCalls.get(id) ?? new Set()).add(wish));
  }

  /**
   * Waits for running saves, and returns their results. Returns undefined if the user leaves
   * without waiting.
   */
  private async whenSaved(ids: readonly string[]) {
    const guards = ids.map((id) => this.guards.get(id));
    const saved = Promise.allSettled(guards.map((guard) => guard?.saving?.()));
    const mustWait = !guards.every((guard) => guard?.savesAlone);
    if (mustWait || (await waitOrLeave(saved, this.isPageLeft))) return saved;
    this.agree(ids);
    // The form will be gone, but saving still needs the page.
    if (!this.isPageLeft) void this.keepPageFor(saved);
    return undefined;
  }

  private async askDefault(ids: readonly string[], message?: VandrelMessage) {
    const leaves = await this.ask(message, () => this.isDirty(ids));
    if (!leaves) throw new UserCancellationError('The user stays with unsaved changes.');
    // The default question is about all unsaved changes, one with its own message only about the
    // given forms. If saving has ended meanwhile, the user wasn't asked about the others.
    const isAboutAll = !message && this.isDirty(ids);
    this.agree(isAboutAll ? this.guards.names.filter((id) => !this.guards.get(id)?.prompt) : ids);
  }
  private async askGuard(id: string) {
    await requireConsent(() => this.guards.get(id)?.prompt?.());
    this.agree([id]);
  }

  private async shareAnswer(ids: readonly string[], answer: Promise<void>) {
    for (const id of ids) this.questions.set(id, answer);
    try {
      await answer;
    } finally {
      for (const id of ids) this.questions.delete(id);
    }
  }

  private agree(ids: readonly string[]) {
    if (this.leaves > 0) for (const id of ids) this.agreedIds.add(id);
  }
}
