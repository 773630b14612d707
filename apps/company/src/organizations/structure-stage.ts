import { STRUCTURE_CHANGED, type StructureUnit } from '@vandrel/company/structure';
import { type Day, isDay } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { Steps, StepsPlace } from '@vandrel/framework/steps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { pick } from 'es-toolkit';
import { reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { readAccess } from './structure-access';

/** With this, another screen opens a unit or the structure. Links are written by anybody: nothing of it is certain. */
export interface StructurePageContext {
  currentView?: string;
  /** "TIMELINE" for what has become of the unit. */
  screen?: string;
  orgUnit?: Partial<StructureUnit>;
  searchText?: string;
  effectiveDate?: Day;
  /** The way down through the tree, from its top. */
  navigationStack?: readonly { orgUnit?: Partial<StructureUnit> | null }[];
}

/** The views that take the place of the settings. */
export type StructureUnitView = 'unit' | 'unitHistory';

/** Where somebody is in the structure. */
export interface StructurePlace {
  searchText: string;
  /** Empty for today. */
  effectiveDate: Day;
  /** The id of the unit down to which they have gone. */
  treeUnitId: string;
}
const nowhere: StructurePlace = { searchText: '', effectiveDate: '', treeUnitId: '' };
const KEPT = 'company.structure';

const textIn = (value: unknown): string => (typeof value === 'string' ? value : '');

/**
 * What is shown of a group’s structure. Search, day and the way down exclude one another: entering one ends the others. Reloads, the
 * browser’s buttons and the way back from a unit find it as it was.
 */
export class StructureStage {
  searchText = '';
  effectiveDate: Day = '';
  treeUnitId = '';
  /** The unit that was opened last, as it was known then. */
  private opened: StructureUnit | undefined = undefined;
  readonly access = new Load(readAccess, { follows: STRUCTURE_CHANGED });
  private place: Place | undefined = undefined;
  private company: ClientSelectionItem | undefined = undefined;
  private isEntered = false;

  constructor(private readonly steps: Steps<any>) {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.company = undefined;
    Object.assign(this, nowhere);
    return [reaction(() => this.steps.shown && this.steps.place, this.arrive), this.access.end];
  }
  /** What belongs to all views is asked for with the first of them. */
  begin(): void {
    const { company } = this.place!;
    if (this.company === company) return;
    this.company = company;
    void this.access.run(company!);
  }

  /** The unit that a view is about. */
  get unitId(): string {
    return this.steps.place.subjectId ?? '';
  }
  /** What is known of it before it is there. */
  get knownUnit(): StructureUnit | undefined {
    return this.opened?.id === this.unitId ? this.opened : undefined;
  }

  enter({
    currentView,
    screen,
    orgUnit,
    searchText,
    effectiveDate,
    navigationStack,
  }: StructurePageContext): StepsPlace<StructureUnitView> | undefined {
    const day = textIn(effectiveDate);
    const last = Array.isArray(navigationStack) ? navigationStack.at(-1)?.orgUnit?.id : undefined;
    this.isEntered = true;
    this.take({ effectiveDate: isDay(day) ? day : '', searchText: isDay(day) ? '' : textIn(searchText), treeUnitId: textIn(last) });
    const id = textIn(orgUnit?.id);
    if (currentView !== 'ENT_ORG_STAGE' || !id) return undefined;
    return { step: screen === 'TIMELINE' ? 'unitHistory' : 'unit', subjectId: id };
  }

  search(text: string): void {
    this.take({ ...nowhere, searchText: text });
  }
  viewAsOf(day: Day): void {
    this.take({ ...nowhere, effectiveDate: day });
  }
  showInTree(id: string): void {
    this.take({ ...nowhere, treeUnitId: id });
  }
  /** Today’s tree, from its top. */
  reset(): void {
    this.take(nowhere);
  }
  /** Somebody goes through the tree that they see, which may be that of another day. */
  goTo(id = ''): void {
    this.take({ ...pick(this, ['searchText', 'effectiveDate']), treeUnitId: id });
  }

  /** Whoever has unsaved work is asked first, and may stay. */
  openUnit(unit: StructureUnit, view: StructureUnitView = 'unit'): void {
    this.opened = unit;
    void this.steps.open(unit.id, view);
  }
  openTree(): void {
    void this.steps.open(undefined, 'orgs');
  }

  private take(next: StructurePlace) {
    Object.assign(this, next);
    this.keep();
  }
  private keep() {
    const { searchText, effectiveDate, treeUnitId } = this;
    if (this.place) keepScreenState(KEPT, this.place, { searchText, effectiveDate, treeUnitId } satisfies StructurePlace);
  }
  /** Each entry of the browser’s history has its own. */
  private arrive(there: StepsPlace<string> | undefined) {
    if (!there || !this.place) return;
    const left = this.isEntered ? undefined : keptScreenState<StructurePlace>(KEPT, this.place);
    this.isEntered = false;
    if (!left) return this.keep();
    Object.assign(this, left);
  }
}

export const StructureContext = createContext<StructureStage | undefined>(undefined);
export const useStructure = (): StructureStage => useContext(StructureContext)!;
