import './activity.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { sortBy, uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Statement } from '../shared/account-records';
import { rels } from '../shared/codes';
import { Downloads, downloadLinkedFile } from '../shared/downloads';
import type { Participant } from '../shared/records';
import { ask, can } from '../shared/remote';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.PLAN_ACTIVITY.STATEMENTS;

/** Statements without a year are left out, as users couldn't find them. */
const statementsOf = async (employee: Participant): Promise<Statement[]> => {
  const statements = await ask.rows<Statement>(employee, rels.statements);
  return statements.filter(({ year }) => year !== undefined);
};

export function StatementsButton({ employee }: { employee: Participant }) {
  if (!can(employee, rels.statements)) return null;
  const open = () => void openDialog(StatementsDialog, employee, { name: id.DIALOG, width: 480 });
  return (
    <QelButton
      text="retirement.planActivity.statements.dialog.header"
      autoId={id.BUTTON}
      onClick={open}
    />
  );
}

function StatementsDialog({ data: employee, hide }: DialogProps<Participant>) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => statementsOf(employee)));
  return (
    <DialogFrame
      testId={id.DIALOG}
      title={
        <span data-testid={`${id.DIALOG}.header`}>
          {text('retirement.planActivity.statements.dialog.header')}
        </span>
      }
      actions={
        <QelButton
          kind="primary"
          autoId={`${id.DIALOG}.closeButton`}
          text="retirement.planActivity.statements.dialog.close"
          onClick={() => hide()}
        />
      }
    >
      <QelLoad load={load} skeleton={<QelSkeleton rows={4} />}>
        {(statements) =>
          statements.length > 0 ? (
            <Statements statements={statements} />
          ) : (
            <QelEmptyStateMessage
              autoId={id.EMPTY}
              icon="quon-i-nature-beach-01"
              title="retirement.planActivity.statements.dialog.empty.caption"
              description="retirement.planActivity.statements.dialog.empty.description"
            />
          )
        }
      </QelLoad>
    </DialogFrame>
  );
}

const Statements = observer(function Statements({
  statements,
}: {
  statements: readonly Statement[];
}) {
  const text = useText<Key>();
  const [downloads] = useState(() => new Downloads());
  const years = uniq(statements.map(({ year }) => year)).sort((one, other) => other - one);
  const [chosenYear, setChosenYear] = useState(`${years[0]}`);
  const ofChosenYear = statements.filter(({ year }) => `${year}` === chosenYear);
  return (
    <>
      <QelField
        name="kdd"
        label="retirement.planActivity.statements.dialog.year"
        value={chosenYear}
        options={years.map((year) => [year, `${year}`])}
        onChange={setChosenYear}
      />
      <ul className="retirement-statements">
        {sortBy(ofChosenYear, ['quarter']).map(({ id, year, quarter, links: [link] = [] }) => {
          const name = text(
            'retirement.planActivity.statements.dialog.statementName',
            year,
            quarter,
          );
          return (
            <li key={id}>
              <QelButton
                kind="tertiary"
                icon="zarnet-i-doc-type-pdf"
                text={name}
                disabled={!link}
                loading={downloads.isSaving(id)}
                onClick={() =>
                  void downloads.save(id, () => downloadLinkedFile(link!, `${name}.pdf`))
                }
              />
            </li>
          );
        })}
      </ul>
    </>
  );
});
