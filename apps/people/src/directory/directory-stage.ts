import { type ClientSelectionItem, type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Steps } from '@vandrel/framework/steps';
import { directoryCompanies } from '@vandrel/people/client';
import { quon } from '@vandrel/quon/quon';
import { type ComponentType, createContext, useContext } from 'react';

type View = 'onboarding';

/** All that are chosen: this application takes several at once. The firm's staff begin without any. */
export const companiesIn = ({ selectedInternalClient, clients }: GlobalState): readonly ClientSelectionItem[] =>
  isStaff() ? (selectedInternalClient?.selectedClients ?? []) : clients;

/** For other companies the page opens the application anew: whoever chooses them goes on with what they looked at. */
class LastView {
  static readonly registeredName = 'peopleLastView';
  view: View | undefined = undefined;
}

/** The directory of the chosen companies' people, and what is opened from it in its place. */
export class DirectoryStage {
  readonly companies = companiesIn(inject(GlobalStateService).getComingState());
  /** What the people service knows of them. */
  readonly companyDetails = new Load(() => directoryCompanies(this.companies.map(({ caid }) => caid)));
  readonly steps: Steps<View>;

  constructor(views: Record<View, () => Promise<ComponentType>>) {
    const last = inject(LastView);
    this.steps = new Steps<View>({
      address: 'people',
      views: { onboarding: { load: views.onboarding } },
      way: () => [],
      enter(wished) {
        const { view } = last;
        last.view = undefined;
        return wished ?? view;
      },
    });
  }

  connect(place: Place) {
    void this.companyDetails.run();
    // Whatever else shows something of the chosen companies follows.
    void quon.bus.fire('company.directory.companySelectionChanged', {
      selectedCompaniesList: this.companies.map(({ caid }) => ({ caid })),
    });
    const leave = () => {
      const isForOthers = inject(GlobalStateService).getComingState().app?.id === place.id;
      inject(LastView).view = isForOthers ? this.steps.shown?.id : undefined;
    };
    return [leave, this.companyDetails.end, ...this.steps.connect(place)];
  }

  openOnboarding = (): void => void this.steps.open(undefined, 'onboarding');
  openDirectory = (): void => void this.steps.open();
}

export const StageContext = createContext<DirectoryStage | undefined>(undefined);
export const useStage = (): DirectoryStage => useContext(StageContext)!;
