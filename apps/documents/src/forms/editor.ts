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
import { difference, groupBy, isEqual, partition, range } from 'es-toolkit';
import { betas } from '../data/codes';
import { removeBothSignaturesMessage } from '../messages';
import { loadCustomFieldCategories } from './custom-fields';
import { type FormToTrack, formAnalytics } from './form-analytics';
import { type FieldToAdd, initialSizeOf, newFieldData } from './new-fields';
import { fitToPage } from './sheets';

/** A field on a page, with the user's changes. */
export interface EditorField extends PlacedField {
  /** True if the field is already in the file. */
  readonly isInFile: boolean;
}

export interface FormSource {
  /** Without the extension. */
  name: string;
  /** The extension of the original file, such as "docx". */
  extension?: string;
  file: Uint8Array;
  form: PdfForm;
}

/** Returns false if that can't be checked. */
function isEligible(
  caid: string,
  beta: (typeof betas)['forms' | 'customFields'],
): Promise<boolean> {
  const eligibility = inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients(
    [caid],
    beta.betaFlag,
    beta.betaToggle,
    beta.betaOverrideFlag,
    beta.betaOverrideToggle,
  );
  return eligibility.then(Boolean, () => false);
}

let count = 0;
/** How far a new field is moved if another one is in its place. */
const freePlaceStep = 24;
const overlaps = (one: PageBox, other: PageBox): boolean =>
  one.page === other.page &&
  Math.abs(2 * (one.x - other.x) + one.width - other.width) < one.width + other.width &&
  Math.abs(2 * (one.y - other.y) + one.height - other.height) < one.height + other.height;
/**
 * Returns a place for a new field. If another field is there, the new one is moved to the lower
 * right until it is free. From the edge of the page, it continues on the opposite side.
 */
function freePlaceFor(box: PageBox, { pages }: PdfForm, others: readonly EditorField[]): PageBox {
  const { width, height } = pages[box.page - 1]!;
  const places = range(height / freePlaceStep).map((index) => {
    const offset = index * freePlaceStep;
    return fitToPage(pages, {
      ...box,
      x: (box.x + offset) % width,
      y: (box.y + offset) % height,
    });
  });
  const isFree = (place: PageBox) => !others.some((other) => overlaps(place, other.box));
  return places.find(isFree) ?? box;
}

/** Leaves out fields that the editor can't change. */
const editorFieldsIn = ({ fields }: PdfForm): EditorField[] =>
  fields.flatMap(({ name, label = name, kind, isRequired, places }) => {
    if (kind === 'choice' || kind === 'other') return [];
    const elementId = kind === fieldKinds.signature ? signatureFieldNames[0] : name;
    // For fields that were created with other software.
    const defaultData: FieldData = {
      type: kind,
      name: label,
      elementId,
      isRequired: `${isRequired}`,
    };
    return places.map((place) => ({
      ...place,
      isInFile: true,
      data: place.data.type ? place.data : defaultData,
    }));
  });

/**
 * Returns the fields by a name that is the same in all versions of the file. A field that was
 * created with other software may stand in several places, so the name includes a number.
 */
function byStableName(fields: readonly EditorField[]): Map<string, EditorField> {
  const groups = Object.values(groupBy(fields, ({ data }) => data.elementId ?? ''));
  const entries = groups.flatMap((sameId) =>
    sameId.map((field, index) => [stableNameOf(field, index), field] as const),
  );
  return new Map(entries);
}
const stableNameOf = ({ data }: EditorField, index = 0) => `${data.elementId} ${index}`;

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
  readonly customFields = new Load(() => this.loadCustomFields());
  /** The fields in the file. */
  private storedFields: readonly EditorField[];
  /** The ids of fields that were removed automatically, because their custom field was deleted. */
  private goneIds: readonly string[] = [];
  private isSaved = false;
  private saving: Promise<unknown> | undefined = undefined;
  private addedCount = 0;

  constructor(
    public source: FormSource,
    private readonly caid: string,
    private readonly isNew = true,
  ) {
    this.storedFields = editorFieldsIn(source.form);
    this.placedFields = this.storedFields;
    observed(this);
  }

  connect() {
    if (this.isNew) formAnalytics.begin();
    void isEligible(this.caid, betas.forms).then(this.allowSecondSigner);
    const guard = { isDirty: () => !this.isSaved && this.isEdited, saving: () => this.saving };
    return [this.customFields.start(), inject(FormManager).registerGuard(this.guard, guard)];
  }

  get isChanged(): boolean {
    return !isEqual(this.placedFields, this.storedFields);
  }
  /** True if the user has changed something. */
  private get isEdited(): boolean {
    const remaining = this.storedFields.filter(({ id }) => !this.goneIds.includes(id));
    return !isEqual(this.placedFields, remaining);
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

  add(field: FieldToAdd): void {
    const { form } = this.source;
    const data = newFieldData(field, this.fields, { hasSecondSigner: this.hasSecondSigner });
    const size = initialSizeOf(data);
    const page = form.pages[this.page - 1]!;
    const middle = {
      page: this.page,
      x: (page.width - size.width) / 2,
      y: (page.height - size.height) / 2,
      ...size,
    };
    const box = freePlaceFor(middle, form, this.placedFields);
    this.addedCount += 1;
    const id = `new-${this.addedCount}`;
    this.placedFields = [...this.placedFields, { id, isInFile: false, data, box }];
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
    const box = fitToPage(this.source.form.pages, to);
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
    const ids = [id];
    if (first?.id === id && second) {
      const question = removeBothSignaturesMessage(first.data.name ?? '', second.data.name ?? '');
      const isConfirmed = await agreed(question);
      if (!isConfirmed) return;
      ids.push(second.id);
    }
    const { type = '' } = this.placedFields.find((field) => field.id === id)!.data;
    this.removeFields(ids);
    formAnalytics.remove(this.formToTrack, type);
  }

  /** Applies the user's changes to a file that a colleague has saved meanwhile. */
  mergeStoredFile(file: Uint8Array, form: PdfForm): void {
    const colleaguesFields = editorFieldsIn(form);
    const storedByName = byStableName(this.storedFields);
    const colleaguesByName = byStableName(colleaguesFields);
    const merged = [...colleaguesByName].flatMap(([name, field]) => {
      const storedField = storedByName.get(name);
      const ownField = this.placedFields.find(({ id }) => id === storedField?.id);
      if (!storedField || ownField === storedField) return field;
      // The user has removed the field.
      if (!ownField) return [];
      return {
        ...field,
        box: ownField.box === storedField.box ? field.box : ownField.box,
        data: ownField.data === storedField.data ? field.data : ownField.data,
      };
    });
    // If the colleague has already added the same signature field, the user's one is left out.
    const isTaken = (field: EditorField) =>
      field.data.type === fieldKinds.signature && colleaguesByName.has(stableNameOf(field));
    const added = this.placedFields.filter((field) => !field.isInFile && !isTaken(field));
    const addedByColleague = colleaguesFields.filter(
      (field) => !storedByName.has(stableNameOf(field)),
    );
    const addedInFreePlaces = added.map((field) => ({
      ...field,
      box: freePlaceFor(field.box, form, addedByColleague),
    }));
    this.placedFields = [...merged, ...addedInFreePlaces];
    this.storedFields = colleaguesFields;
    this.source = { ...this.source, file, form };
  }

  async export(): Promise<File> {
    const { file, name } = this.source;
    const { formEngine } = await import('@vandrel/pdf/write');
    const [fieldsInFile, added] = partition(this.placedFields, ({ isInFile }) => isInFile);
    const edited = fieldsInFile.filter((field) => !this.storedFields.includes(field));
    const storedIds = this.storedFields.map(({ id }) => id);
    const removedIds = difference(
      storedIds,
      fieldsInFile.map(({ id }) => id),
    );
    const changed = await formEngine.change(file, {
      add: added,
      edit: edited,
      remove: removedIds,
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

  private removeFields(ids: readonly string[]) {
    const index = this.placedFields.findIndex(({ id }) => id === ids[0]);
    this.placedFields = this.placedFields.filter(({ id }) => !ids.includes(id));
    // The next field is selected, so that the user can go on with the keyboard.
    const lastIndex = this.placedFields.length - 1;
    this.selectedId = this.placedFields[Math.min(index, lastIndex)]?.id;
  }
  private allowSecondSigner(isAllowed: boolean) {
    this.hasSecondSigner = isAllowed;
  }

  private async loadCustomFields() {
    const hasBeta = await isEligible(this.caid, betas.customFields);
    if (!hasBeta) return [];
    const categories = await loadCustomFieldCategories(this.caid);
    // An empty response doesn't prove that the form's custom fields were deleted, so they stay.
    if (!categories) return [];
    const customFields = categories.flatMap((category) => category.customFields);
    this.removeUnknown(new Set(customFields.map(({ entityKey }) => entityKey)));
    return categories;
  }
  /** Removes the custom fields that the company no longer has. */
  private removeUnknown(known: ReadonlySet<string>) {
    const [gone, kept] = partition(
      this.placedFields,
      ({ data }) => data.isCustomField === 'true' && !known.has(data.customFieldId ?? ''),
    );
    this.goneIds = gone.map(({ id }) => id);
    this.placedFields = kept;
  }
}

/** True if the field has no name, or if its second signer isn't chosen yet. */
export function isFaulty({ data }: EditorField): boolean {
  const isNameMissing = !data.name?.trim() && data.type !== fieldKinds.button;
  const isSignerMissing = data.signerType === secondSignerTypes.person && !data.signerWeid;
  return isNameMissing || isSignerMissing;
}
