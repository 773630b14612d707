import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { questionAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { asksForScore, isWeighted, sharedWeights, totalWeight } from '../model/scoring';
import type { Key } from '../texts/en';
import { CountField } from '../wizard/fields';
import type { DefinitionDrawerContext } from './open-drawer';

interface SectionSetupForm {
  isWeighted: boolean;
  sections: readonly { sectionId: number; name: string; weight?: number }[];
}

const createSetupForm = () => {
  const report = (button: 'Save' | 'Cancel', { draft, type }: DefinitionDrawerContext) => {
    const { sections } = draft.review.definitions[type]!;
    const scoredSections = sections.filter((section) => asksForScore({ sections: [section] }));
    const setup = questionSetupFactsOf(draft.review, type);
    questionAnalytics.leaveSetup(setup, button, scoredSections.length);
  };
  return new EditDrawer<SectionSetupForm, DefinitionDrawerContext>({
    open({ draft, type }) {
      const definition = draft.review.definitions[type]!;
      const equalWeights = sharedWeights(definition.sections.length);
      const sections = definition.sections.map(({ sectionId = 0, name, weight }, index) => ({
        sectionId,
        name,
        weight: weight ?? equalWeights[index],
      }));
      return { isWeighted: isWeighted(definition), sections };
    },
    save({ isWeighted: isOn, sections }, context) {
      const { draft, type } = context;
      if (isOn && totalWeight(sections) !== 100) throw objection('reviews.weights.wrong');
      const wasOn = isWeighted(draft.review.definitions[type]!);
      draft.change(({ definitions }) => {
        const definition = definitions[type]!;
        const sectionById = new Map(
          definition.sections.map((section) => [section.sectionId, section]),
        );
        definition.sections = sections.map(({ sectionId, weight }) =>
          Object.assign(sectionById.get(sectionId)!, { weight: isOn ? weight : undefined }),
        );
      });
      if (isOn !== wasOn)
        questionAnalytics.saveWeighing(questionSetupFactsOf(draft.review, type), isOn);
      report('Save', context);
    },
    onLeave: ({ cause }, context) => {
      if (cause !== 'saved') report('Cancel', context);
    },
  });
};

/** Lets the user change the order and the weights of the sections. */
export const SectionSetupDrawer = observer(function SectionSetupDrawer() {
  const text = useText<Key>();
  const edit = useController(createSetupForm);
  const setupFacts = () => {
    const { draft, type } = edit.context!;
    return questionSetupFactsOf(draft.review, type);
  };
  return (
    <EditDrawerFrame edit={edit} title="reviews.sections.setUp">
      {({ isWeighted: isOn, sections }) => {
        const weigh = (isNow: boolean) => {
          edit.change({ isWeighted: isNow });
          questionAnalytics.weigh(setupFacts(), isNow);
        };
        const move = (from: number, to: number) => {
          edit.change({ sections: moved(sections, from, to) });
          questionAnalytics.moveSection(setupFacts(), sections[from]!.name, to < from);
        };
        const nameOf = (one: (typeof sections)[number]) =>
          one.name || text('reviews.section.number', sections.indexOf(one) + 1);
        return (
          <>
            <QelCheck name="isWeighted" label="reviews.weights.on" value={isOn} onChange={weigh} />
            <QelReorderableList
              label={text('reviews.sections')}
              items={sections}
              idOf={({ sectionId }) => sectionId}
              nameOf={nameOf}
              onMove={move}
            >
              {(section) => (
                <div className="reviews-weighed">
                  <span>{nameOf(section)}</span>
                  {isOn && (
                    <CountField
                      name={`weight.${section.sectionId}`}
                      label="reviews.weights.percent"
                      min={1}
                      max={99}
                      value={section.weight}
                      onChange={(weight) =>
                        edit.change({
                          sections: sections.map((one) =>
                            one === section ? { ...one, weight } : one,
                          ),
                        })
                      }
                    />
                  )}
                </div>
              )}
            </QelReorderableList>
            {isOn && (
              <p
                role="status"
                data-wrong={totalWeight(sections) !== 100 || undefined}
                className="reviews-total"
              >
                {text('reviews.weights.total', totalWeight(sections))}
              </p>
            )}
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
