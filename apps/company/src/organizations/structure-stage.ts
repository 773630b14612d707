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

/**
 * The context with which another screen opens the structure or one of its units. It may come from a
 * link, so it can contain anything.
 */
export interface StructurePageContext {
  currentView?: string;
  /** "TIMELINE" to open the history of the unit. */
  screen?: string;
  orgUnit?: Partial<StructureUnit>;
  searchText?: string;
  effectiveDate?: Day;
  /** The path through the tree, from its top to the unit. */
  navigationStack?: readonly { orgUnit?: Partial<StructureUnit> | null }[];
}

/** The views that are shown instead of the settings. */
export type StructureUnitView = 'unit' | 'unitHistory';

export interface StructurePlace {
  searchText: string;
  /** Empty for today. */
  effectiveDate: Day;
  /** The id of the unit that is selected in the tree. */
  treeUnitId: string;
}
const nowhere: StructurePlace = { searchText: '', effectiveDate: '', treeUnitId: '' };
const KEPT = 'company.structure';

const textIn = (value: unknown): string => (typeof value === 'string' ? value : '');

/**
 * Controls what is shown of a group's structure: a search, another day or a part of the tree.
 * Choosing one of them resets the others. The choice is kept after a reload, after the browser's
 * back button, and after a unit was opened.
 */
export class StructureStage {
  searchText = '';
  effectiveDate: Day = '';
  treeUnitId = '';
  /** The unit that was opened last, with the data that was known at that time. */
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
  /** Loads the data that all views need, as soon as the first of them opens. */
  begin(): void {
    const { company } = this.place!;
    if (this.company === company) return;
    this.company = company;
    void this.access.run(company!);
  }

  /** The id of the unit that is open. */
  get unitId(): string {
    return this.steps.place.subjectId ?? '';
  }
  /** The data that is already known about the open unit while the rest is loaded. */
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
    this.take({
      effectiveDate: isDay(day) ? day : '',
      searchText: isDay(day) ? '' : textIn(searchText),
      treeUnitId: textIn(last),
    });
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
  /** Shows today's tree from its top. */
  reset(): void {
    this.take(nowhere);
  }
  /** Selects a unit in the visible tree. That may be the tree of another day. */
  goTo(id = ''): void {
    this.take({ ...pick(this, ['searchText', 'effectiveDate']), treeUnitId: id });
  }

  /** If there are unsaved changes, the user is asked first and can stay. */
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
    if (this.place)
      keepScreenState(KEPT, this.place, {
        searchText,
        effectiveDate,
        treeUnitId,
      } satisfies StructurePlace);
  }
  /** Restores what was shown. Each entry of the browser's history has its own state. */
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
