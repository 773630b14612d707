import { observed } from '@vandrel/framework/observed';
import { checkFiles, type FileFault } from '@vandrel/framework/upload';
import { uniq } from 'es-toolkit';
import { addingAnalytics } from '../analytics';
import type { Key } from '../texts/en';
import type { AddingController } from './adding-controller';
import { fileLimits, NewFile, nameFault } from './new-file';

/** Of whatever kind it is, a file gets its row, which says so. */
export type PickFault = Exclude<FileFault, 'wrongKind'>;

/** Files that somebody chooses for upload, under names that they can have. `PickedFilesSection` draws them. */
export class PickedFiles {
  /** What was wrong with files that somebody has just picked, and with which. */
  faults: readonly (readonly [fault: PickFault, names: readonly string[]])[] = [];

  /** It is the file of a form: nobody adds others, or takes it away. */
  isFixed = false;
  /** They are to be sent: before that, their pages are looked at. */
  private isLooking = false;

  constructor(
    readonly adding: AddingController<NewFile, any>,
    /** People are asked to sign them. */
    private readonly areToSign = () => false,
  ) {
    observed(this);
  }

  get files(): readonly NewFile[] {
    return this.adding.entries.map(({ item }) => item);
  }
  get isRunning(): boolean {
    return this.isLooking || this.adding.batch.isRunning;
  }
  /** There is something to send, and nothing speaks against it. */
  get isReady(): boolean {
    const { adding, faults, files, isRunning } = this;
    return adding.waiting.length > 0 && !isRunning && faults.length === 0 && files.every((file) => !this.faultOf(file));
  }
  faultOf(file: NewFile): Key | undefined {
    const ofName = nameFault(file, this.files.slice(0, this.files.indexOf(file)));
    return ofName ?? (this.areToSign() ? file.signingFault : undefined);
  }

  async lookAtPages(): Promise<void> {
    this.isLooking = true;
    await Promise.all(this.files.map((file) => file.lookAtPages()));
    this.isLooking = false;
  }

  pick(picked: readonly File[]): void {
    const present = this.files.map(({ file }) => file);
    const faults = checkFiles(picked, fileLimits, present);
    const namesWith = (fault: PickFault) => picked.filter((file) => faults.get(file)?.includes(fault)).map(({ name }) => name);
    const found = uniq([...faults.values()].flat()) as PickFault[];
    this.faults = found.map((fault) => [fault, namesWith(fault)]);
    for (const { size } of picked) addingAnalytics.pick(this.adding.shelf?.view, this.files.length, size);
    this.adding.batch.add(picked.filter((file) => !faults.has(file)).map((file) => new NewFile(file)));
  }
  dismiss(fault: PickFault): void {
    this.faults = this.faults.filter(([one]) => one !== fault);
  }
  setFixedFile(file: File): void {
    this.pick([file]);
    this.isFixed = true;
  }
  reset(): void {
    this.faults = [];
  }
}
