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

/**
 * The help center as a pane beside the page. It begins with its home view, or with the article of a
 * link.
 */
export function CenterPane() {
  const home = useHome();
  const pane = useHelpPane<{ id?: string | number }>();
  const articleId = pane?.context?.id;
  const start: OpenedHelpView =
    articleId === undefined
      ? { view: 'HomeViewStandalone', properties: home }
      : { view: 'ArticleViewStandalone', properties: { ...home, articleId: String(articleId) } };
  return <HelpCenter key={articleId} start={start} />;
}

export function HelpCenterApplication() {
  useSubappRegistration();
  return <HelpCenter start={{ view: 'HomeViewStandalone', properties: useHome() }} />;
}
