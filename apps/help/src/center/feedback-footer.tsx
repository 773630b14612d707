import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from '../texts/en';
import { canChat, openChat } from './chat';
import { TEST_ID_ARTICLE_FEEDBACK_FOOTER_CHAT_INPUT_BUTTON } from './test-ids';

/** Asks whether the article was helpful. The answer isn't sent anywhere. */
export const FeedbackFooter = observer(function FeedbackFooter() {
  const text = useText<Key>();
  const [hasAnswered, setHasAnswered] = useState(false);
  const answer = () => setHasAnswered(true);
  return (
    <footer>
      <div className="help-feedback" role="status">
        {hasAnswered ? (
          text('help.thanksForFeedback')
        ) : (
          <>
            {text('help.wasItHelpful')}
            <IconButton icon="thumb-up" label={text('help.thumbsUp')} onClick={answer} />
            <IconButton icon="thumb-down" label={text('help.thumbsDown')} onClick={answer} />
          </>
        )}
      </div>
      {canChat() && (
        <ZrtButton
          data-variant="secondary"
          data-vndlautoid={TEST_ID_ARTICLE_FEEDBACK_FOOTER_CHAT_INPUT_BUTTON}
          onClick={() => void openChat().catch(() => undefined)}
        >
          <QelIcon name="chat-chatbot" />
          {text('help.feedbackQuestion')}
        </ZrtButton>
      )}
    </footer>
  );
});
