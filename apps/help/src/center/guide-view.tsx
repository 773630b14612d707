import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { useHelpPane } from '@vandrel/quon/help-pane';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { helpCenter } from '../data/help-center';
import type { HelpGuide } from '../records/center';
import type { Key } from '../texts/en';
import { Article, useGoBack } from './article-view';
import { CenterFrame } from './center-frame';
import { loadForAllCompanies } from './load-for-all-companies';
import { HelpCenterContentSkeletalLoader } from './skeleton';
import { TEST_ID_GUIDE, TEST_ID_GUIDE_ARTICLE_OPTION } from './test-ids';
import type { GuideProps } from './views';

export const GuideView = observer(function GuideView({
  guideId,
  articleId,
  ...previousView
}: GuideProps) {
  const text = useText<Key>();
  const goBack = useGoBack(previousView);
  const { load } = useController(() =>
    loadForAllCompanies(() => helpCenter.guide({ id: guideId })),
  );
  const [selectedArticleId, setSelectedArticleId] = useState(articleId);
  return (
    <CenterFrame
      title={load.value?.title ?? text('help.title')}
      onBack={goBack}
      autoId={TEST_ID_GUIDE}
    >
      <QelLoad
        load={load}
        header="help.articleFailed"
        skeleton={<HelpCenterContentSkeletalLoader />}
      >
        {(guide) => (
          <Guide
            guide={guide}
            selectedArticleId={selectedArticleId}
            onArticleSelect={setSelectedArticleId}
          />
        )}
      </QelLoad>
    </CenterFrame>
  );
});

interface GuideElementProps {
  guide: HelpGuide;
  selectedArticleId: string;
  onArticleSelect(id: string): void;
}

function Guide({ guide, selectedArticleId, onArticleSelect }: GuideElementProps) {
  const text = useText<Key>();
  const id = useId();
  const Heading = useHelpPane() ? 'h3' : 'h2';
  const { articles = [] } = guide;
  const article = articles.find((one) => one.id === selectedArticleId);
  return (
    <>
      {articles.length > 1 && (
        <ZrtInputContainer>
          <label slot="label" htmlFor={id}>
            {text('help.guideParts')}
          </label>
          <select
            id={id}
            value={selectedArticleId}
            onChange={({ target }) => onArticleSelect(target.value)}
          >
            {articles.map((one) => (
              <option
                key={one.id}
                value={one.id}
                data-vndlautoid={`${TEST_ID_GUIDE_ARTICLE_OPTION}.${one.id}`}
              >
                {one.title ?? one.id}
              </option>
            ))}
          </select>
        </ZrtInputContainer>
      )}
      <Heading className="quon-heading-04">{article?.title}</Heading>
      {article && <Article key={article.id} article={article} />}
    </>
  );
}
