import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import type { Key } from '../notes/texts/en';
import { goalTimings } from './analytics';
import { GoalDays } from './goal-card';
import { goals, onGoalsChange } from './goals-service';

const maxGoals = 3;

/** Shows the user's open goals on the employee's dashboard. */
export function OwnGoalsTile() {
  const text = useText<Key>();
  const { company } = usePlace();
  const allGoals = useTile({
    async load({ caid }) {
      goalTimings.beginTile();
      const all = await goals.list({ ssoCaid: caid });
      goalTimings.endTile();
      return all;
    },
    onChange: onGoalsChange,
  });
  if (!allGoals || !company) return null;
  const subject = { ssoCaid: company.caid };
  const openGoals = allGoals.filter(({ isComplete }) => !isComplete);
  const emptyText = allGoals.length === 0 ? text('goals.noneText') : text('goals.noneOpen');
  return (
    <QelCard
      header="goals.own"
      description={openGoals.length === 0 && emptyText}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="goals.all"
            onClick={() =>
              openDrawer('vandrel.app.humanresources.drawers.gdGoalListDrawer', subject)
            }
          />
          <QelButton
            text="goals.new"
            onClick={() =>
              openDrawer('vandrel.app.humanresources.drawers.gdGoalEditDrawer', { subject })
            }
          />
        </>
      }
    >
      {openGoals.length > 0 && (
        <QelCardList>
          {openGoals.slice(0, maxGoals).map((goal) => (
            <QelRow
              key={goal.id}
              onOpen={() =>
                openDrawer('vandrel.app.humanresources.drawers.gdGoalCommentDrawer', {
                  subject,
                  goal,
                })
              }
            >
              <span className="zrt-lines">
                <span>{goal.title}</span>
                <GoalDays goal={goal} />
              </span>
            </QelRow>
          ))}
        </QelCardList>
      )}
    </QelCard>
  );
}
