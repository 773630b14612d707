import {
  type ClientSelectionItem,
  type GlobalState,
  GlobalStateService,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Steps } from '@vandrel/framework/steps';
import { loadDirectoryCompanies } from '@vandrel/people/client';
import { quon } from '@vandrel/quon/quon';
import { type ComponentType, createContext, useContext } from 'react';

type View = 'onboarding';

/**
 * Returns all selected companies, because this application shows several at once. Staff begin
 * without a company.
 */
export const companiesIn = ({
  selectedInternalClient,
  clients,
}: GlobalState): readonly ClientSelectionItem[] =>
  isStaff() ? (selectedInternalClient?.selectedClients ?? []) : clients;

/**
 * Keeps the last view. The portal opens the application again after another company is selected,
 * and the user then continues with the same view.
 */
class LastView {
  static readonly registeredName = 'peopleLastView';
  view: View | undefined = undefined;
}

/**
 * The state of the directory page: the selected companies, and the page that is open instead of the
 * directory.
 */
export class DirectoryStage {
  readonly companies = companiesIn(inject(GlobalStateService).getComingState());
  readonly companyDetails = new Load(() =>
    loadDirectoryCompanies(this.companies.map(({ caid }) => caid)),
  );
  readonly steps: Steps<View>;

  constructor(views: Record<View, () => Promise<ComponentType>>) {
    const lastView = inject(LastView);
    this.steps = new Steps<View>({
      address: 'people',
      views: { onboarding: { load: views.onboarding } },
      way: () => [],
      enter(wished) {
        const { view } = lastView;
        lastView.view = undefined;
        return wished ?? view;
      },
    });
  }

  connect(place: Place) {
    void this.companyDetails.clearAndLoad();
    void quon.bus.fire('company.directory.companySelectionChanged', {
      selectedCompaniesList: this.companies.map(({ caid }) => ({ caid })),
    });
    const keepView = () => {
      const nextApp = inject(GlobalStateService).getComingState().app;
      const opensAgain = nextApp?.id === place.id;
      inject(LastView).view = opensAgain ? this.steps.currentStep?.id : undefined;
    };
    return [keepView, this.companyDetails.end, ...this.steps.connect(place)];
  }

  openOnboarding = (): void => void this.steps.open(undefined, 'onboarding');
  openDirectory = (): void => void this.steps.open();
}

export const StageContext = createContext<DirectoryStage | undefined>(undefined);
export const useStage = (): DirectoryStage => useContext(StageContext)!;
