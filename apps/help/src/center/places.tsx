import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { useHelpPane } from '@vandrel/quon/help-pane';
import { HelpCenter, type OpenedHelpView } from './center';
import type { HomeProps } from './views';

function useHome(): HomeProps {
  const { company } = usePlace();
  return { clientId: company?.displayId, mode: inject(GlobalStateService).getState().mode };
}

/** Beside the page: at home, or at an article that somebody links to. */
export function CenterPane() {
  const home = useHome();
  const id = useHelpPane<{ id?: string | number }>()?.context?.id;
  const start: OpenedHelpView =
    id === undefined
      ? { view: 'HomeViewStandalone', properties: home }
      : { view: 'ArticleViewStandalone', properties: { ...home, articleId: String(id) } };
  return <HelpCenter key={id} start={start} />;
}

/** The same in a page of its own. */
export function HelpCenterApplication() {
  useSubappRegistration();
  return <HelpCenter start={{ view: 'HomeViewStandalone', properties: useHome() }} />;
}
