import { useText } from '@vandrel/framework/locale';
import type { ImportMessage } from '@vandrel/payroll/launch';
import { QuonMessage } from '@vandrel/quon/react/message';
import { MessagePages } from '@vandrel/quon/view/message-pages';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key } from './texts/en';

interface MultipleMessageManagerProps {
  messages: readonly ImportMessage[];
  initialOpenState?: boolean;
  testIdPrefix?: string;
  onGoThere(message: ImportMessage): void;
}

/** Shows the errors that the service has found in the hours. */
export function MultipleMessageManager(props: MultipleMessageManagerProps) {
  const {
    messages,
    initialOpenState,
    testIdPrefix = 'vandrel.appPayrollReact.multipleMessageManager',
    onGoThere,
  } = props;
  const text = useText<Key>();
  const draw = (index: number) => {
    const message = messages[index]!;
    return (
      <QuonMessage data-variant={message.severity} data-testid={`${testIdPrefix}.message`}>
        <strong slot="caption">{message.title}</strong>
        <span slot="description">{message.description}</span>
        {message.actionable && (
          <ZrtButton
            slot="top-end"
            data-variant="primary"
            data-size="small"
            data-testid={`${testIdPrefix}.goThere`}
            onClick={() => onGoThere(message)}
          >
            {text('timeImport.multipleMessageManager.goThere')}
          </ZrtButton>
        )}
      </QuonMessage>
    );
  };
  return (
    <MessagePages
      severities={messages.map(({ severity }) => severity)}
      isOpenAtFirst={initialOpenState}
      testId={testIdPrefix}
    >
      {draw}
    </MessagePages>
  );
}
