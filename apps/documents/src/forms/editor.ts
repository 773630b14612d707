import { newFile } from '@vandrel/core/browser-file';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import {
  type FieldData,
  fieldKinds,
  secondSignerTypes,
  signatureFieldNames,
} from '@vandrel/pdf/fields';
import type { PageBox, PdfForm, PlacedField } from '@vandrel/pdf/write';
import { groupBy, isEqual, partition, pickBy, range } from 'es-toolkit';
import { betas } from '../data/codes';
import { removeBothSignaturesMessage } from '../messages';
import { customFieldCategoriesOf } from './custom-fields';
import { type FormToTrack, formAnalytics } from './form-analytics';
import { type FieldToAdd, initialSizeOf, newFieldData } from './new-fields';
import { wholeOn } from './sheets';

/** A field on a page, with the user's changes. */
export interface EditorField extends PlacedField {
  /** True if the field is already in the file. */
  readonly isOld: boolean;
}

export interface FormSource {
  /** Without the extension. */
  name: string;
  /** The extension of the original file, such as "docx". */
  extension?: string;
  file: Uint8Array;
  form: PdfForm;
}

const isEligible = (
  caid: string,
  {
    betaFlag,
    betaToggle,
    betaOverrideFlag,
    betaOverrideToggle,
  }: (typeof betas)['forms' | 'customFields'],
) =>
  inject(BetaEligibilitySwitchService)
    .isBetaEligibilityTruthyOnClients(
      [caid],
      betaFlag,
      betaToggle,
      betaOverrideFlag,
      betaOverrideToggle,
    )
    .then(Boolean, () => false);

let count = 0;
const step = 24;
const overlaps = (one: PageBox, other: PageBox): boolean =>
  one.page === other.page &&
  Math.abs(2 * (one.x - other.x) + one.width - other.width) < one.width + other.width &&
  Math.abs(2 * (one.y - other.y) + one.height - other.height) < one.height + other.height;
/**
 * Returns a place for a new field. If another field is there, the new one is moved to the lower
 * right until it is free. From the edge of the page, it continues on the opposite side.
 */
function freeFrom(box: PageBox, { pages }: PdfForm, others: readonly EditorField[]): PageBox {
  const { width, height } = pages[box.page - 1]!;
  const boxes = range(height / step).map((at) =>
    wholeOn(pages, {
      ...box,
      x: (box.x + at * step) % width,
      y: (box.y + at * step) % height,
    }),
  );
  return boxes.find((one) => !others.some((other) => overlaps(one, other.box))) ?? box;
}

const placedIn = ({ fields }: PdfForm): EditorField[] =>
  fields.flatMap(({ name, label = name, kind, isRequired, places }) => {
    if (kind === 'choice' || kind === 'other') return [];
    const elementId = kind === fieldKinds.signature ? signatureFieldNames[0] : name;
    const madeElsewhere: FieldData = {
      type: kind,
      name: label,
      elementId,
      isRequired: `${isRequired}`,
    };
    return places.map((place) => ({
      ...place,
      isOld: true,
      data: place.data.type ? place.data : madeElsewhere,
    }));
  });

/**
 * Returns the fields by a name that is the same in all versions of the file. A field that was
 * created with other software may stand in several places, so the name includes a number.
 */
function byName(fields: readonly EditorField[]): Map<string, EditorField> {
  const named = Object.values(groupBy(fields, ({ data }) => data.elementId ?? ''));
  return new Map(
    named.flatMap((all) => all.map((field, index) => [`${field.data.elementId} ${index}`, field])),
  );
}

/**
 * The state of the form editor: fields are added, moved, edited and removed. The file only changes
 * when it is saved.
 */
export class Editor {
  placedFields: readonly EditorField[];
  selectedId: string | undefined = undefined;
  /** The page in the middle of the screen. New fields are placed there. */
  page = 1;
  hasSecondSigner = false;
  readonly guard = `documents-editor-${++count}`;
  readonly customFields = new Load(() => this.readCustomFields());
  private before: readonly EditorField[];
  /** The ids of fields that were removed automatically, because their custom field was deleted. */
  private gone: readonly string[] = [];
  private isSaved = false;
  private saving: Promise<unknown> | undefined = undefined;
  private added = 0;

  constructor(
    public source: FormSource,
    private readonly caid: string,
    private readonly isNew = true,
  ) {
    this.before = placedIn(source.form);
    this.placedFields = this.before;
    observed(this);
  }

  connect() {
    if (this.isNew) formAnalytics.begin();
    void isEligible(this.caid, betas.forms).then(this.allowSecondSigner);
    const guard = { isDirty: () => !this.isSaved && this.isEdited, saving: () => this.saving };
    return [this.customFields.start(), inject(FormManager).registerGuard(this.guard, guard)];
  }

  get isChanged(): boolean {
    return !isEqual(this.placedFields, this.before);
  }
  private get isEdited(): boolean {
    return !isEqual(
      this.placedFields,
      this.before.filter(({ id }) => !this.gone.includes(id)),
    );
  }
  get selectedField(): EditorField | undefined {
    return this.placedFields.find(({ id }) => id === this.selectedId);
  }
  get fields(): readonly FieldData[] {
    return this.placedFields.map(({ data }) => data);
  }
  get canSign(): boolean {
    const signatures = this.fields.filter(({ type }) => type === fieldKinds.signature).length;
    return !this.source.form.isProtected && signatures < (this.hasSecondSigner ? 2 : 1);
  }
  /** True if the form has no field for the reader. It can't be saved then. */
  get asksNothing(): boolean {
    return this.fields.every(({ isSmartField }) => isSmartField === 'true');
  }
  /** True if the form can be saved. If a second signer is named, that person has to be chosen. */
  get isReady(): boolean {
    return !this.asksNothing && !this.placedFields.some(isFaulty);
  }

  add(wish: FieldToAdd): void {
    const data = newFieldData(wish, this.fields, this.hasSecondSigner);
    const size = initialSizeOf(data);
    const sheet = this.source.form.pages[this.page - 1]!;
    const middle = {
      page: this.page,
      x: (sheet.width - size.width) / 2,
      y: (sheet.height - size.height) / 2,
      ...size,
    };
    this.added += 1;
    const id = `new-${this.added}`;
    this.placedFields = [
      ...this.placedFields,
      { id, isOld: false, data, box: freeFrom(middle, this.source.form, this.placedFields) },
    ];
    this.selectedId = id;
    formAnalytics.add(this.formToTrack, data.type!);
  }
  select(id: string | undefined): void {
    this.selectedId = id;
  }
  /** Selects a field from the list of all fields. */
  locate(id: string): void {
    this.select(id);
    formAnalytics.locate(this.formToTrack, this.selectedField?.data.type ?? '');
  }
  move(id: string, to: PageBox): void {
    const box = wholeOn(this.source.form.pages, to);
    this.placedFields = this.placedFields.map((field) =>
      field.id === id ? { ...field, box } : field,
    );
  }
  changeField(id: string, data: Partial<FieldData>): void {
    this.placedFields = this.placedFields.map((field) =>
      field.id === id ? { ...field, data: { ...field.data, ...data } } : field,
    );
  }
  lookAt(page: number): void {
    if (page !== this.page)
      formAnalytics.turn(page, this.page, this.source.form.pages.length, this.formToTrack);
    this.page = page;
  }

  /**
   * Removes a field. If it is the first signature, the second one is removed, too. The user has to
   * agree to that.
   */
  async remove(id: string): Promise<void> {
    const [first, second] = signatureFieldNames.map((name) =>
      this.placedFields.find(({ data }) => data.elementId === name),
    );
    const isBoth = first?.id === id && second !== undefined;
    if (
      isBoth &&
      !(await agreed(removeBothSignaturesMessage(first.data.name ?? '', second.data.name ?? '')))
    )
      return;
    const { type = '' } = this.placedFields.find((field) => field.id === id)!.data;
    this.drop(isBoth ? [id, second.id] : [id]);
    formAnalytics.remove(this.formToTrack, type);
  }

  /** Applies the user's changes to a file that a colleague has saved meanwhile. */
  mergeStoredFile(file: Uint8Array, form: PdfForm): void {
    const theirs = placedIn(form);
    const before = byName(this.before);
    const now = byName(theirs);
    const kept = [...now].flatMap(([name, field]) => {
      const old = before.get(name);
      const own = this.placedFields.find(({ id }) => id === old?.id);
      if (!old || own === old) return field;
      return own
        ? { ...field, ...pickBy({ box: own.box, data: own.data }, (part, of) => part !== old[of]) }
        : [];
    });
    // If the colleague has already added the same signature field, the user's one is left out.
    const isTaken = ({ data }: EditorField) =>
      data.type === fieldKinds.signature && now.has(`${data.elementId} 0`);
    const added = this.placedFields.filter((field) => !field.isOld && !isTaken(field));
    const theirNew = theirs.filter(({ data }) => !before.has(`${data.elementId} 0`));
    this.placedFields = [
      ...kept,
      ...added.map((field) => ({ ...field, box: freeFrom(field.box, form, theirNew) })),
    ];
    this.before = theirs;
    this.source = { ...this.source, file, form };
  }

  async export(): Promise<File> {
    const { file, name } = this.source;
    const { formEngine } = await import('@vandrel/pdf/write');
    const stays = new Set(this.placedFields.map(({ id }) => id));
    const changed = await formEngine.change(file, {
      add: this.placedFields.filter(({ isOld }) => !isOld),
      edit: this.placedFields.filter((field) => field.isOld && !this.before.includes(field)),
      remove: this.before.filter(({ id }) => !stays.has(id)).map(({ id }) => id),
    });
    return newFile([changed], `${name}.pdf`, { type: 'application/pdf' });
  }

  /**
   * Sets the current save. A user who leaves waits for it, and is only asked about unsaved changes
   * if it fails.
   */
  waitFor(saving: Promise<unknown>): void {
    this.saving = saving;
    saving.catch(() => {
      this.saving = undefined;
    });
  }
  markSaved(): void {
    this.isSaved = true;
  }

  get formToTrack(): FormToTrack {
    return {
      isNew: this.isNew,
      extension: this.source.extension ?? 'pdf',
      fields: this.fields.map(({ type = '', isRequired }) => ({
        kind: type,
        isRequired: isRequired === 'true',
      })),
    };
  }

  private drop(ids: readonly string[]) {
    const at = this.placedFields.findIndex(({ id }) => id === ids[0]);
    this.placedFields = this.placedFields.filter(({ id }) => !ids.includes(id));
    // The next field is selected, so that the user can go on with the keyboard.
    this.selectedId = this.placedFields[Math.min(at, this.placedFields.length - 1)]?.id;
  }
  private allowSecondSigner(isAllowed: boolean) {
    this.hasSecondSigner = isAllowed;
  }

  private async readCustomFields() {
    const hasBeta = await isEligible(this.caid, betas.customFields);
    if (!hasBeta) return [];
    const categories = await customFieldCategoriesOf(this.caid);
    // An empty response doesn't prove that the form's custom fields were deleted, so they stay.
    if (!categories) return [];
    const known = new Set(
      categories.flatMap(({ customFields }) => customFields.map(({ entityKey }) => entityKey)),
    );
    this.keepKnown(known);
    return categories;
  }
  private keepKnown(known: ReadonlySet<string>) {
    const [gone, kept] = partition(
      this.placedFields,
      ({ data }) => data.isCustomField === 'true' && !known.has(data.customFieldId ?? ''),
    );
    this.gone = gone.map(({ id }) => id);
    this.placedFields = kept;
  }
}

/** True if the field has no name, or if its second signer isn't chosen yet. */
export const isFaulty = ({ data }: EditorField): boolean =>
  (!data.name?.trim() && data.type !== fieldKinds.button) ||
  (data.signerType === secondSignerTypes.person && !data.signerWeid);
