import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ScoringMethod } from '../../data/review-records';
import { scoringAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { valuesOf } from '../model/scoring';
import type { Key } from '../texts/en';
import type { OwnMethodDrawerContext } from './open-drawer';

interface OwnMethod {
  title: string;
  /** True if the lowest score is 0, and false if it is 1. */
  hasZero: boolean;
  /** The meaning of each score, starting with the lowest. */
  meanings: readonly string[];
  /** The meaning of score 0, which is kept in case the user adds that score again. */
  zero: string;
}

const minScores = 2;
const maxScores = 10;

function methodFrom({ title, hasZero, meanings }: OwnMethod, id: number): ScoringMethod {
  const scoringValues = meanings.map((meaning, index) => ({
    id: -index - 1,
    value: index + (hasZero ? 0 : 1),
    title: meaning.trim(),
    ordinality: index + 1,
  }));
  return { id, title: title.trim(), scoringValues };
}

const createOwnMethodForm = () => {
  const setupFacts = () => {
    const { draft, type } = edit.context!;
    return questionSetupFactsOf(draft.review, type);
  };
  const scoreCount = () => edit.value?.meanings.length ?? 0;
  const edit = new EditDrawer<OwnMethod, OwnMethodDrawerContext>({
    open({ method }) {
      const values = method ? valuesOf(method) : [];
      const meanings = method ? values.map(({ title }) => title) : ['', '', ''];
      return {
        title: method?.title ?? '',
        hasZero: values.some(({ value }) => value === 0),
        meanings,
        zero: '',
      };
    },
    save(value, { draft, method }) {
      scoringAnalytics.saveCustom(setupFacts(), scoreCount(), value.hasZero);
      const newId = Math.min(0, ...draft.methods.map(({ id }) => id)) - 1;
      const saved = methodFrom(value, method?.id ?? newId);
      draft.methods = method
        ? draft.methods.map((one) => (one === method ? saved : one))
        : [...draft.methods, saved];
      return { method: saved };
    },
    returnsResult: true,
    onLeave: ({ cause }) => {
      if (cause === 'saved') return;
      scoringAnalytics.cancelCustom(setupFacts(), scoreCount(), cause === 'cancel');
    },
  });
  return { edit, setupFacts, scoreCount, connect: edit.connect };
};

/** Lets the user define scores of their own, each with its meaning. */
export const OwnMethodDrawer = observer(function OwnMethodDrawer() {
  const text = useText<Key>();
  const { edit, setupFacts, scoreCount } = useController(createOwnMethodForm);
  return (
    <EditDrawerFrame
      edit={edit}
      title={edit.context?.method ? 'reviews.scoring.edit' : 'reviews.scoring.add'}
    >
      {({ hasZero, meanings, zero }) => {
        const toggleZero = (isOn: boolean) => {
          scoringAnalytics.includeZero(setupFacts(), scoreCount(), isOn);
          const [first = '', ...others] = meanings;
          if (isOn) edit.change({ hasZero: true, meanings: [zero, ...meanings] });
          else
            edit.change({
              hasZero: false,
              zero: first,
              meanings: others.length < minScores ? [...others, ''] : others,
            });
        };
        const remove = (index: number) => {
          scoringAnalytics.removeDefinition(setupFacts(), scoreCount());
          edit.change({ meanings: meanings.toSpliced(index, 1) });
        };
        const add = () => {
          scoringAnalytics.addDefinition(setupFacts(), scoreCount());
          edit.change({ meanings: [...meanings, ''] });
        };
        return (
          <>
            <QelField
              {...edit.field('title')}
              label="reviews.scoring.title"
              required
              error="reviews.scoring.titleMissing"
            />
            <QelCheck
              name="hasZero"
              label="reviews.scoring.zero"
              value={hasZero}
              onChange={toggleZero}
            />
            {meanings.map((meaning, index) => {
              const score = index + (hasZero ? 0 : 1);
              return (
                <div key={index} className="reviews-meaning">
                  <QelField
                    name={`meaning.${index}`}
                    label={text('reviews.scoring.meaning', score)}
                    required
                    error="reviews.scoring.meaningMissing"
                    value={meaning}
                    onChange={(value) => edit.change({ meanings: meanings.with(index, value) })}
                  />
                  {meanings.length > minScores && !(hasZero && index === 0) && (
                    <RowTool
                      icon="cross-close"
                      label={text('reviews.scoring.remove', score)}
                      onClick={() => remove(index)}
                    />
                  )}
                </div>
              );
            })}
            {meanings.length < maxScores && (
              <QelButton
                kind="tertiary"
                icon="cross-plus"
                text="reviews.scoring.more"
                onClick={add}
              />
            )}
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
