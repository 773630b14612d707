import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { checkFiles, type FileFault } from '@vandrel/framework/upload';
import { addingReports } from '../analytics';
import type { Key } from '../texts/en';
import type { Adding } from './adding';
import { fileLimits, NewFile, nameFault } from './new-file';

/** Of whatever kind it is, a file gets its row, which says so. */
export type PickFault = Exclude<FileFault, 'wrongKind'>;

/** Why nobody could sign it: people do so where its pages show. */
async function pagesFault({ file }: NewFile): Promise<Key | undefined> {
  try {
    const { Pages } = await import('@vandrel/pdf/pages');
    (await Pages.open(new Blob([file], { type: 'application/pdf' }))).end();
  } catch (error) {
    const { fault } = error as { fault?: string };
    if (fault === 'damaged' || fault === 'protected') return `documents.file.${fault}`;
    // Nobody knows: then it goes as it is.
    Tracker.errors.log(error);
  }
  return undefined;
}

/** Files that somebody chooses for upload, under names that they can have. `FilePart` draws them. */
export class PickedFiles {
  /** What was wrong with files that somebody has just picked, and with which. */
  faults: readonly (readonly [fault: PickFault, names: readonly string[]])[] = [];

  /** None comes, and none goes. */
  isFixed = false;
  private isToSign = false;
  private readonly looked = new WeakSet<NewFile>();
  /** Of those whose pages have been looked at. */
  private pagesFaults: ReadonlyMap<NewFile, Key | undefined> = new Map();

  constructor(readonly adding: Adding<NewFile, any>) {
    observed(this);
  }

  get files(): readonly NewFile[] {
    return this.adding.entries.map(({ item }) => item);
  }
  /** There is something to send, and nothing speaks against it. */
  get isReady(): boolean {
    const { adding, faults, files, isToSign, pagesFaults } = this;
    const isKnown = !isToSign || files.every((file) => pagesFaults.has(file));
    return adding.waiting.length > 0 && !adding.batch.isOn && faults.length === 0 && isKnown && files.every((file) => !this.faultOf(file));
  }
  faultOf(file: NewFile): Key | undefined {
    const ofName = nameFault(file, this.files.slice(0, this.files.indexOf(file)));
    return ofName ?? (this.isToSign ? this.pagesFaults.get(file) : undefined);
  }

  /** Whether people are asked to sign those that are there. */
  askToSign(isToSign: boolean): void {
    this.isToSign = isToSign;
    const unknown = isToSign ? this.files.filter((file) => !this.looked.has(file)) : [];
    for (const file of unknown) {
      this.looked.add(file);
      void pagesFault(file).then((fault) => this.learn(file, fault));
    }
  }
  private learn(file: NewFile, fault: Key | undefined) {
    this.pagesFaults = new Map(this.pagesFaults).set(file, fault);
  }

  pick(picked: readonly File[]): void {
    const faults = checkFiles(
      picked,
      fileLimits,
      this.files.map(({ file }) => file),
    );
    this.faults = ([...new Set([...faults.values()].flat())] as PickFault[]).map((fault) => [
      fault,
      picked.filter((file) => faults.get(file)?.includes(fault)).map(({ name }) => name),
    ]);
    for (const { size } of picked) addingReports.pick(this.adding.shelf?.view, this.files.length, size);
    this.adding.batch.add(picked.filter((file) => !faults.has(file)).map((file) => new NewFile(file)));
  }
  dismiss(fault: PickFault): void {
    this.faults = this.faults.filter(([one]) => one !== fault);
  }
  fix(file: File): void {
    this.pick([file]);
    this.isFixed = true;
  }
  reset(): void {
    this.faults = [];
    this.isToSign = false;
  }
}
