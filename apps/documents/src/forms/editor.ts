import { newFile } from '@vandrel/core/browser-file';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { type FieldData, fieldKinds, secondSigners, signatureFields } from '@vandrel/pdf/fields';
import type { Box, Form, PlacedField } from '@vandrel/pdf/write';
import { groupBy, isEqual, partition, pickBy, range } from 'es-toolkit';
import { betas } from '../data/codes';
import { firstSignatureGoes } from '../messages';
import { companyFields } from './custom-fields';
import { dataFor, sizeOf, type Wish } from './new-fields';
import { formReports, type Making } from './reports';
import { wholeOn } from './sheets';

/** A field on its page, as somebody has left it so far. */
export interface Placed extends PlacedField {
  /** It was in the file before. */
  readonly isOld: boolean;
}

export interface Source {
  /** Without what it ends with. */
  name: string;
  /** Of the file that it was made of: a Word file, say. */
  extension?: string;
  file: Uint8Array;
  form: Form;
}

const isEligible = (
  caid: string,
  { betaFlag, betaToggle, betaOverrideFlag, betaOverrideToggle }: (typeof betas)['forms' | 'customFields'],
) =>
  inject(BetaEligibilitySwitchService)
    .isBetaEligibilityTruthyOnClients([caid], betaFlag, betaToggle, betaOverrideFlag, betaOverrideToggle)
    .then(Boolean, () => false);

let count = 0;
const step = 24;
const mostSteps = 8;
const overlaps = (one: Box, other: Box): boolean =>
  one.page === other.page &&
  Math.abs(2 * (one.x - other.x) + one.width - other.width) < one.width + other.width &&
  Math.abs(2 * (one.y - other.y) + one.height - other.height) < one.height + other.height;
/** For a new field: there, or further down to the side, so that it lies on no other one. */
function freeFrom(box: Box, { pages }: Form, others: readonly Placed[]): Box {
  const boxes = range(mostSteps).map((at) => wholeOn(pages, { ...box, x: box.x + at * step, y: box.y + at * step }));
  return boxes.find((one) => !others.some((other) => overlaps(one, other.box))) ?? box;
}

const placedIn = ({ fields }: Form): Placed[] =>
  fields.flatMap(({ name, label = name, kind, isRequired, places }) => {
    if (kind === 'choice' || kind === 'other') return [];
    const elementId = kind === fieldKinds.signature ? signatureFields[0] : name;
    const madeElsewhere: FieldData = { type: kind, name: label, elementId, isRequired: `${isRequired}` };
    return places.map((place) => ({ ...place, isOld: true, data: place.data.type ? place.data : madeElsewhere }));
  });

/** By what each is known in every version of a file. One that was made elsewhere may stand in several places. */
function byName(fields: readonly Placed[]): Map<string, Placed> {
  const named = Object.values(groupBy(fields, ({ data }) => data.elementId ?? ''));
  return new Map(named.flatMap((all) => all.map((field, at) => [`${field.data.elementId} ${at}`, field])));
}

/** The fields of one form: put on its pages, moved, described, taken away. Nothing of the file changes before it is saved. */
export class Editor {
  placed: readonly Placed[];
  /** By its id. */
  selected: string | undefined = undefined;
  /** In the middle of the screen: what is new goes there. */
  page = 1;
  hasSecondSigner = false;
  readonly guard = `documents-editor-${++count}`;
  readonly customFields = new Load(() => this.readCustomFields());
  private before: readonly Placed[];
  /** Taken away by nobody here: the company keeps nothing for them any more. */
  private gone: readonly string[] = [];
  private isSaved = false;
  private saving: Promise<unknown> | undefined = undefined;
  private added = 0;

  constructor(
    public source: Source,
    private readonly caid: string,
    private readonly isNew = true,
  ) {
    this.before = placedIn(source.form);
    this.placed = this.before;
    observed(this);
  }

  connect() {
    if (this.isNew) formReports.begin();
    void isEligible(this.caid, betas.forms).then(this.allowSecondSigner);
    const guard = { isDirty: () => !this.isSaved && this.isEdited, saving: () => this.saving };
    return [this.customFields.start(), inject(FormManager).registerGuard(this.guard, guard)];
  }

  get isChanged(): boolean {
    return !isEqual(this.placed, this.before);
  }
  private get isEdited(): boolean {
    return !isEqual(
      this.placed,
      this.before.filter(({ id }) => !this.gone.includes(id)),
    );
  }
  get current(): Placed | undefined {
    return this.placed.find(({ id }) => id === this.selected);
  }
  get fields(): readonly FieldData[] {
    return this.placed.map(({ data }) => data);
  }
  get canSign(): boolean {
    const signatures = this.fields.filter(({ type }) => type === fieldKinds.signature).length;
    return !this.source.form.isProtected && signatures < (this.hasSecondSigner ? 2 : 1);
  }
  /** Somebody has to have something to do. */
  get asksNothing(): boolean {
    return this.fields.every(({ isSmartField }) => isSmartField === 'true');
  }
  /** Whoever signs second has to be known. */
  get isReady(): boolean {
    return !this.asksNothing && !this.placed.some(isFaulty);
  }

  add(wish: Wish): void {
    const data = dataFor(wish, this.fields, this.hasSecondSigner);
    const size = sizeOf(data);
    const sheet = this.source.form.pages[this.page - 1]!;
    const middle = { page: this.page, x: (sheet.width - size.width) / 2, y: (sheet.height - size.height) / 2, ...size };
    this.added += 1;
    const id = `new-${this.added}`;
    this.placed = [...this.placed, { id, isOld: false, data, box: freeFrom(middle, this.source.form, this.placed) }];
    this.selected = id;
    formReports.add(this.making, data.type!);
  }
  select(id: string | undefined): void {
    this.selected = id;
  }
  /** From the list of all fields. */
  locate(id: string): void {
    this.select(id);
    formReports.locate(this.making, this.current?.data.type ?? '');
  }
  move(id: string, to: Box): void {
    const box = wholeOn(this.source.form.pages, to);
    this.placed = this.placed.map((field) => (field.id === id ? { ...field, box } : field));
  }
  describe(id: string, data: Partial<FieldData>): void {
    this.placed = this.placed.map((field) => (field.id === id ? { ...field, data: { ...field.data, ...data } } : field));
  }
  lookAt(page: number): void {
    if (page !== this.page) formReports.turn(page, this.page, this.source.form.pages.length, this.making);
    this.page = page;
  }

  /** Nobody signs second where nobody signs first. */
  async remove(id: string): Promise<void> {
    const [first, second] = signatureFields.map((name) => this.placed.find(({ data }) => data.elementId === name));
    const isBoth = first?.id === id && second !== undefined;
    if (isBoth && !(await agreed(firstSignatureGoes(first.data.name ?? '', second.data.name ?? '')))) return;
    const { type = '' } = this.placed.find((field) => field.id === id)!.data;
    this.drop(isBoth ? [id, second.id] : [id]);
    formReports.remove(this.making, type);
  }

  /** Somebody else has changed the file: what was done here goes on top of that. */
  catchUp(file: Uint8Array, form: Form): void {
    const theirs = placedIn(form);
    const before = byName(this.before);
    const now = byName(theirs);
    const kept = [...now].flatMap(([name, field]) => {
      const old = before.get(name);
      const own = this.placed.find(({ id }) => id === old?.id);
      if (!old || own === old) return field;
      return own ? { ...field, ...pickBy({ box: own.box, data: own.data }, (part, of) => part !== old[of]) } : [];
    });
    // Nobody signs twice.
    const isTaken = ({ data }: Placed) => data.type === fieldKinds.signature && now.has(`${data.elementId} 0`);
    const added = this.placed.filter((field) => !field.isOld && !isTaken(field));
    const theirNew = theirs.filter(({ data }) => !before.has(`${data.elementId} 0`));
    this.placed = [...kept, ...added.map((field) => ({ ...field, box: freeFrom(field.box, form, theirNew) }))];
    this.before = theirs;
    this.source = { ...this.source, file, form };
  }

  /** The file as it is now. */
  async export(): Promise<File> {
    const { file, name } = this.source;
    const { formEngine } = await import('@vandrel/pdf/write');
    const stays = new Set(this.placed.map(({ id }) => id));
    const changed = await formEngine.change(file, {
      add: this.placed.filter(({ isOld }) => !isOld),
      edit: this.placed.filter((field) => field.isOld && !this.before.includes(field)),
      remove: this.before.filter(({ id }) => !stays.has(id)).map(({ id }) => id),
    });
    return newFile([changed], `${name}.pdf`, { type: 'application/pdf' });
  }

  /** Whoever leaves meanwhile is asked only if it fails. */
  waitFor(saving: Promise<unknown>): void {
    this.saving = saving;
    saving.catch(() => {
      this.saving = undefined;
    });
  }
  markSaved(): void {
    this.isSaved = true;
  }

  /** For reports. */
  get making(): Making {
    return {
      isNew: this.isNew,
      extension: this.source.extension ?? 'pdf',
      fields: this.fields.map(({ type = '', isRequired }) => ({ kind: type, isRequired: isRequired === 'true' })),
    };
  }

  private drop(ids: readonly string[]) {
    const at = this.placed.findIndex(({ id }) => id === ids[0]);
    this.placed = this.placed.filter(({ id }) => !ids.includes(id));
    // Whoever deletes by keyboard goes on with the next one.
    this.selected = this.placed[Math.min(at, this.placed.length - 1)]?.id;
  }
  private allowSecondSigner(isAllowed: boolean) {
    this.hasSecondSigner = isAllowed;
  }

  private async readCustomFields() {
    if (!(await isEligible(this.caid, betas.customFields))) return [];
    const categories = await companyFields(this.caid);
    const known = new Set(categories.flatMap(({ customFields }) => customFields.map(({ entityKey }) => entityKey)));
    this.keepKnown(known);
    return categories;
  }
  private keepKnown(known: ReadonlySet<string>) {
    const [gone, kept] = partition(this.placed, ({ data }) => data.isCustomField === 'true' && !known.has(data.customFieldId ?? ''));
    this.gone = gone.map(({ id }) => id);
    this.placed = kept;
  }
}

/** It has no name, or somebody is to sign whom nobody has named. */
export const isFaulty = ({ data }: Placed): boolean =>
  (!data.name?.trim() && data.type !== fieldKinds.button) || (data.signerType === secondSigners.person && !data.signerWeid);
