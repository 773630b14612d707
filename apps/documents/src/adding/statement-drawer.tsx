import './adding-controller.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { addingAnalytics } from '../analytics';
import { drawerHeadProps } from '../parts/drawer-head';
import type { Key } from '../texts/en';
import type { AddDocumentsController } from './add-documents-controller';

export interface StatementDrawerContext {
  documents: AddDocumentsController;
}

const maxStatementLength = 1000;

const asksOf = ({ settings }: AddDocumentsController) =>
  settings.asks === 'E_SIGNATURE' ? 'E_SIGNATURE' : 'ACKNOWLEDGE';

const statementDrawer = () =>
  new DrawerBase<StatementDrawerContext>({
    onLeave: ({ cause }, { documents }) => {
      if (cause !== 'saved' && documents.statement !== undefined)
        addingAnalytics.statement(asksOf(documents), 'Cancel', cause);
    },
  });

/**
 * Shows the statement that readers will agree to. The user can change the wording for
 * acknowledgements, but not for signatures.
 */
export const StatementDrawer = observer(function StatementDrawer() {
  const text = useText<Key>();
  const drawer = useController(statementDrawer);
  const { documents } = drawer.context ?? {};
  if (!documents) return null;
  const { statement, canReword, change } = documents;
  const asks = asksOf(documents);
  const autoId = `vandrel.app.docmanagement.confirmMessageDrawer.${asks === 'E_SIGNATURE' ? 'eSignature' : 'acknowledge'}`;
  const standardWording = text(`documents.statement.${asks}`);
  const wording = statement ?? standardWording;
  const isWrong = wording.trim() === '';
  const save = async () => {
    addingAnalytics.statement(asks, statement === undefined ? 'Keep' : 'Save');
    await drawer.goBack(undefined, 'saved');
    await documents.confirm();
  };
  return (
    <DrawerFrame
      {...drawerHeadProps('vandrel.app.docmanagement.confirmMessageDrawer', {
        title: `documents.statement.${asks}.title` satisfies Key,
      })}
      actions={
        <QelButton
          kind="primary"
          text="documents.statement.send"
          disabled={canReword && isWrong}
          autoId="vandrel.app.docmanagement.confirmMessageDrawer.uploadButton"
          onClick={() => void save()}
        />
      }
    >
      <div className="documents-adding">
        <p>{text(`documents.statement.${asks}.text`)}</p>
        {canReword ? (
          <>
            <QelField
              name="statement"
              label="documents.statement.label"
              required
              value={wording}
              autoId={`${autoId}.editor`}
              onChange={(typed) => {
                if (statement === undefined) addingAnalytics.statement(asks, 'Initiate');
                change({ statement: typed === standardWording ? undefined : typed });
              }}
            >
              {(control) => (
                <textarea
                  {...control}
                  rows={6}
                  maxLength={maxStatementLength}
                  aria-invalid={isWrong}
                />
              )}
            </QelField>
            <small data-vndlautoid={`${autoId}.charCount`}>
              {wording.length}/{maxStatementLength}
            </small>
            {statement !== undefined && (
              <QelAlert
                status="WARNING"
                header="documents.statement.own.title"
                text="documents.statement.own.text"
                autoId={`${autoId}.customWarning`}
              >
                <QelButton
                  size="small"
                  text="documents.statement.usual"
                  autoId={`${autoId}.customWarning.useDefault`}
                  onClick={() => change({ statement: undefined })}
                />
              </QelAlert>
            )}
          </>
        ) : (
          <blockquote>{wording}</blockquote>
        )}
      </div>
    </DrawerFrame>
  );
});
