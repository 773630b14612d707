import { sumBy } from 'es-toolkit';
import type { AnsweredSection } from '../data/assessments';

type Scored = Pick<AnsweredSection, 'weight'> & {
  questions: readonly Pick<AnsweredSection['questions'][number], 'isScoringRequired' | 'score'>[];
};
const scoreOf = ({ score }: Scored['questions'][number]) =>
  typeof score?.value === 'number' ? score.value : undefined;

/** The average of all scores that were given so far. */
export function averageScore(sections: readonly Scored[]): number {
  const values = sections.flatMap(({ questions }) =>
    questions.flatMap((question) => scoreOf(question) ?? []),
  );
  return values.length > 0 ? sumBy(values, (value) => value) / values.length : 0;
}

function pointsOf({ questions }: Scored, highest: number) {
  const scored = questions.filter(({ isScoringRequired }) => isScoringRequired);
  return {
    reached: sumBy(scored, (question) => scoreOf(question) ?? 0),
    possible: scored.length * highest,
  };
}
export const percentOf = (reached: number, possible: number): number =>
  possible > 0 ? Math.round((100 * reached) / possible) : 0;

/**
 * How many percent a section adds to the total. The most it can add is its weight. Without a
 * weight, it adds 0.
 */
export function sectionPercent(section: Scored, highest: number): number {
  const { reached, possible } = pointsOf(section, highest);
  return section.weight && possible > 0 ? Math.round((section.weight * reached) / possible) : 0;
}

/** The total in percent of the highest possible total. Unanswered questions count as 0. */
export function totalPercent(sections: readonly Scored[], highest: number): number {
  if (sections.some(({ weight = 0 }) => weight > 0))
    return sumBy(sections, (section) => sectionPercent(section, highest));
  const points = sections.map((section) => pointsOf(section, highest));
  return percentOf(
    sumBy(points, ({ reached }) => reached),
    sumBy(points, ({ possible }) => possible),
  );
}
