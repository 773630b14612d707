import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRichText } from '@vandrel/framework/kit/rich-text';
import { useText } from '@vandrel/framework/locale';
import { useHelpPane } from '@vandrel/quon/help-pane';
import { observer } from 'mobx-react-lite';
import { helpCenter } from '../data/help-center';
import type { HelpArticle } from '../records/center';
import type { Key } from '../texts/en';
import { CenterFrame } from './center-frame';
import { FeedbackFooter } from './feedback-footer';
import { loadForAllCompanies } from './load-for-all-companies';
import { HelpCenterContentSkeletalLoader } from './skeleton';
import { TEST_ID_ARTICLE_STANDALONE } from './test-ids';
import { type ArticleProps, useNavigateToComponent } from './views';

export const ArticleView = observer(function ArticleView({
  articleId,
  title,
  ...previousView
}: ArticleProps) {
  const text = useText<Key>();
  const goBack = useGoBack(previousView);
  const { load } = useController(() =>
    loadForAllCompanies(() => helpCenter.article({ id: articleId })),
  );
  return (
    <CenterFrame
      title={load.value?.title ?? title ?? text('help.title')}
      onBack={goBack}
      autoId={TEST_ID_ARTICLE_STANDALONE}
    >
      <QelLoad
        load={load}
        header="help.articleFailed"
        skeleton={<HelpCenterContentSkeletalLoader />}
      >
        {(article) => <Article article={article} />}
      </QelLoad>
    </CenterFrame>
  );
});

/**
 * Returns a function that goes back to the view from which the user came, with its former filters.
 */
export function useGoBack({
  previousPage,
  previousContext,
  existingFilters,
}: Partial<ArticleProps>): (() => void) | undefined {
  const navigateToComponent = useNavigateToComponent();
  if (!previousPage) return undefined;
  return () => navigateToComponent(previousPage, { ...previousContext, existingFilters });
}

const player = import.meta.env.VITE_VIDEO_PLAYER;

/** Shows an article without its title. In a guide, the title belongs to the guide. */
export function Article({
  article: { title = '', body = '', changedOn, mediaId },
}: {
  article: HelpArticle;
}) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <article className="help-article">
      {player && mediaId && (
        <iframe
          title={text('help.video', title)}
          src={player + encodeURIComponent(mediaId)}
          sandbox="allow-scripts allow-same-origin allow-presentation"
          allow="fullscreen"
        />
      )}
      <ArticleBody markup={body} />
      {changedOn && <p className="help-hint">{text('help.changedOn', dates.day(changedOn))}</p>}
      <FeedbackFooter />
    </article>
  );
}

function ArticleBody({ markup }: { markup: string }) {
  const pane = useHelpPane();
  const leave = () => {
    if (pane?.coversPage) pane.close();
  };
  // The title of a help pane is an h2, that of a page an h1. The article's headings come one level
  // below.
  return <QelRichText markup={markup} headings={pane ? 3 : 2} onLeave={leave} />;
}
