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
const startPlace: StructurePlace = { searchText: '', effectiveDate: '', treeUnitId: '' };
const screenStateName = 'company.structure';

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
  private openedUnit: StructureUnit | undefined = undefined;
  readonly access = new Load(readAccess, { follows: STRUCTURE_CHANGED });
  private place: Place | undefined = undefined;
  private company: ClientSelectionItem | undefined = undefined;
  /** True if another screen has just opened the structure with a context. */
  private isEntered = false;

  constructor(private readonly steps: Steps<any>) {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.company = undefined;
    Object.assign(this, startPlace);
    return [
      reaction(() => this.steps.currentStep && this.steps.place, this.restore),
      this.access.end,
    ];
  }
  /** Loads the data that all views need, as soon as the first of them opens. */
  begin(): void {
    const { company } = this.place!;
    if (this.company === company) return;
    this.company = company;
    void this.access.clearAndLoad(company!);
  }

  /** The id of the unit that is open. */
  get unitId(): string {
    return this.steps.place.subjectId ?? '';
  }
  /** The data that is already known about the open unit while the rest is loaded. */
  get knownUnit(): StructureUnit | undefined {
    return this.openedUnit?.id === this.unitId ? this.openedUnit : undefined;
  }

  /**
   * Shows what the context asks for. Returns the view of a unit, or undefined to show the structure.
   */
  enter(context: StructurePageContext): StepsPlace<StructureUnitView> | undefined {
    const { navigationStack } = context;
    const treeUnit = Array.isArray(navigationStack) ? navigationStack.at(-1)?.orgUnit : undefined;
    const day = textIn(context.effectiveDate);
    const isDated = isDay(day);
    this.isEntered = true;
    this.show({
      effectiveDate: isDated ? day : '',
      searchText: isDated ? '' : textIn(context.searchText),
      treeUnitId: textIn(treeUnit?.id),
    });
    const unitId = textIn(context.orgUnit?.id);
    if (context.currentView !== 'ENT_ORG_STAGE' || !unitId) return undefined;
    return { step: context.screen === 'TIMELINE' ? 'unitHistory' : 'unit', subjectId: unitId };
  }

  search(text: string): void {
    this.show({ ...startPlace, searchText: text });
  }
  viewAsOf(day: Day): void {
    this.show({ ...startPlace, effectiveDate: day });
  }
  showInTree(id: string): void {
    this.show({ ...startPlace, treeUnitId: id });
  }
  /** Shows today's tree from its top. */
  reset(): void {
    this.show(startPlace);
  }
  /** Selects a unit in the visible tree. That may be the tree of another day. */
  goTo(id = ''): void {
    this.show({ ...pick(this, ['searchText', 'effectiveDate']), treeUnitId: id });
  }

  /** If there are unsaved changes, the user is asked first and can stay. */
  openUnit(unit: StructureUnit, view: StructureUnitView = 'unit'): void {
    this.openedUnit = unit;
    void this.steps.open(unit.id, view);
  }
  openTree(): void {
    void this.steps.open(undefined, 'orgs');
  }

  private show(next: StructurePlace) {
    Object.assign(this, next);
    this.keep();
  }
  private keep() {
    const { searchText, effectiveDate, treeUnitId } = this;
    if (this.place)
      keepScreenState(screenStateName, this.place, {
        searchText,
        effectiveDate,
        treeUnitId,
      } satisfies StructurePlace);
  }
  /** Restores what was shown. Each entry of the browser's history has its own state. */
  private restore(there: StepsPlace<string> | undefined) {
    if (!there || !this.place) return;
    const kept = this.isEntered
      ? undefined
      : keptScreenState<StructurePlace>(screenStateName, this.place);
    this.isEntered = false;
    if (kept) Object.assign(this, kept);
    else this.keep();
  }
}

export const StructureContext = createContext<StructureStage | undefined>(undefined);
export const useStructure = (): StructureStage => useContext(StructureContext)!;
