import './chat-window.css';
import { useMedia } from '@vandrel/framework/device';
import { DrawerManager } from '@vandrel/framework/drawers';
import { useEscape } from '@vandrel/framework/escape';
import { inject } from '@vandrel/framework/injector';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { useOwnText } from '@vandrel/framework/texts';
import type { ChatDialogContext } from '@vandrel/quon/openers';
import { announce } from '@vandrel/zarnet/announcer';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import { ZrtFocusContext } from '@vandrel/zarnet/react/focus-context';
import { ZrtFocusManager } from '@vandrel/zarnet/react/focus-manager';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { Conversation } from '../conversation/conversation';
import { ConversationView } from './conversation-view';
import {
  besideDrawer,
  ChatDropzone,
  clampDialogPosition,
  corners,
  type Dropzone,
  positionAt,
} from './places';
import type { Key } from './texts/en';
import { UnreadBadge } from './unread-badge';

const dialogId = 'quon-chatbot-dialog';
/** How far an arrow key moves the window, in pixels. */
const step = 40;

interface ChatWindowProps {
  conversation: Conversation;
  /** A new object each time the window is opened. */
  context: ChatDialogContext;
  isOpen: boolean;
  onClose(): void;
  testId: string;
}

/**
 * The chat as a window beside the page. It stays open when the user goes to another page, and keeps
 * the typed text while it is closed.
 */
export const ChatWindow = observer(function ChatWindow({
  conversation,
  context,
  isOpen,
  onClose,
  testId,
}: ChatWindowProps) {
  const text = useText<Key>();
  const own = useOwnText();
  const host = useHost();
  const dialog = useRef<HTMLElement>(null);
  const isCovering = useMedia(phoneQuery);
  const [isMinimized, setIsMinimized] = useState(false);
  const isShown = isOpen && (isCovering || !isMinimized);
  const move = useMoving(dialog, isOpen && !isCovering, isMinimized);
  useEscape(dialog, onClose, isOpen && isCovering);
  const isDrawerOpen = inject(DrawerManager).isOpen;

  useLayoutEffect(() => setIsMinimized(false), [context]);
  useLayoutEffect(() => (isOpen ? rememberFocus(dialog.current!) : undefined), [isOpen]);
  useEffect(() => {
    if (!isShown) return;
    // The component around the field has to draw itself before the field can get the focus.
    const frame = requestAnimationFrame(() =>
      dialog.current
        ?.querySelector<HTMLElement>('[data-autofocus]')
        ?.focus({ preventScroll: true }),
    );
    return () => cancelAnimationFrame(frame);
  }, [isShown, context]);

  const title =
    conversation.agentStatus === 'connected'
      ? text('chat.titleWithAgent', conversation.agentName)
      : text('chat.title');
  const view = (
    <ZrtFocusManager>
      <ZrtFocusContext trap={isOpen && isCovering}>
        <section
          ref={dialog}
          id={dialogId}
          className="chat-window"
          role="dialog"
          aria-modal={isCovering}
          aria-label={text('chat.title')}
          hidden={!isOpen}
          data-minimized={!isShown || undefined}
          data-testid={`${testId}.chatbotDialog`}
          style={
            isCovering ? undefined : isDrawerOpen ? besideDrawer(move.position) : move.position
          }
        >
          <div className="chat-window-header" data-testid={`${testId}.chatbotDialog.chatbotHeader`}>
            {!isCovering && <ChatDragHandle move={move} />}
            <h2>{title}</h2>
            {!isShown && <UnreadBadge conversation={conversation} />}
            {!isCovering && (
              <IconButton
                icon={isMinimized ? 'arrow-line-up' : 'cross-minus'}
                label={text(isMinimized ? 'chat.restore' : 'chat.minimize')}
                aria-expanded={!isMinimized}
                onClick={() => setIsMinimized(!isMinimized)}
              />
            )}
            <IconButton icon="cross-close" label={own('qel.core.label.close')} onClick={onClose} />
          </div>
          <div className="chat-window-body" hidden={!isShown}>
            <ConversationView
              conversation={conversation}
              context={context}
              isVisible={isShown}
              onLeave={() => isCovering && onClose()}
              testId={`${testId}.chatbotDialog`}
            />
          </div>
        </section>
      </ZrtFocusContext>
      {isOpen && !isCovering && <Dropzones move={move} />}
    </ZrtFocusManager>
  );
  return createPortal(view, host);
});

function useHost(): HTMLElement {
  const [host] = useState(() => document.createElement('div'));
  useLayoutEffect(() => {
    document.body.append(host);
    return () => host.remove();
  }, [host]);
  return host;
}

type DragEventOf<N extends keyof HTMLElementEventMap> = HTMLElementEventMap[N];

/** Keeps the position of the window, and lets the user move it by mouse, touch and keyboard. */
function useMoving(
  dialog: RefObject<HTMLElement | null>,
  isMovable: boolean,
  isMinimized: boolean,
) {
  const text = useText<Key>();
  const [place, setPlace] = useState({
    dropzone: ChatDropzone.FULLSCREEN as Dropzone,
    position: corners[ChatDropzone.BOTTOM_RIGHT]!,
  });
  const before = useRef(place);
  const nameOf = (dropzone: Dropzone) => text(`chat.place.${dropzone}` as Key);
  const boxOf = () => dialog.current!.getBoundingClientRect();

  // A minimized window may have been moved to a place that is too small for the full one. A closed
  // window has no size to check.
  useLayoutEffect(() => {
    if (!isMovable) return;
    const stay = () =>
      setPlace((now) => ({ ...now, position: clampDialogPosition(now.position, boxOf()) }));
    stay();
    addEventListener('resize', stay);
    return () => removeEventListener('resize', stay);
  }, [isMovable, isMinimized]);

  return {
    position: place.position,
    start({ detail }: DragEventOf<'zrtEventDragstart'>) {
      before.current = place;
      const first =
        place.dropzone === ChatDropzone.FULLSCREEN ? ChatDropzone.BOTTOM_RIGHT : place.dropzone;
      if (detail.keyboard) detail.initialize?.(document.getElementById(first));
    },
    /**
     * With the keyboard, the window jumps directly to each place, because there is no pointer that
     * shows where it would go.
     */
    enter({ detail, target }: DragEventOf<'zrtEventDragenter'>) {
      const dropzone = (target as Element).id as Dropzone;
      const position = corners[dropzone];
      if (!detail.keyboard || !position) return;
      setPlace({ dropzone, position });
      announce(text('chat.place.moved', nameOf(dropzone)));
    },
    drag({ detail }: DragEventOf<'zrtEventDrag'>) {
      const [x = 0, y = 0] =
        { ArrowLeft: [-1], ArrowRight: [1], ArrowUp: [0, -1], ArrowDown: [0, 1] }[
          detail.key ?? ''
        ] ?? [];
      if (x === 0 && y === 0) return;
      const box = boxOf();
      setPlace({
        dropzone: ChatDropzone.FULLSCREEN,
        position: positionAt(box.left + x * step, box.top + y * step, box),
      });
    },
    drop({ detail, target }: DragEventOf<'zrtEventDrop'>) {
      if (detail.keyboard) return;
      const dropzone = (target as Element).id as Dropzone;
      const box = boxOf();
      setPlace({ dropzone, position: corners[dropzone] ?? positionAt(box.left, box.top, box) });
    },
    cancel({ detail }: DragEventOf<'zrtEventDragcancel'>) {
      const { dropzone } = before.current;
      if (detail.keyboard && dropzone !== ChatDropzone.FULLSCREEN)
        announce(text('chat.place.canceled', nameOf(dropzone)));
      setPlace(before.current);
    },
  };
}
type Moving = ReturnType<typeof useMoving>;

const ChatDragHandle = ({ move }: { move: Moving }) => (
  <ZrtButton
    id="chatbot-drag-handle"
    className="vcb-header-drag-handle"
    data-variant="compact-nobg"
    aria-controls={dialogId}
  >
    <ZrtDndBehavior
      drop-targets={Object.values(ChatDropzone).join(' ')}
      onZrtEventDragstart={move.start}
      onZrtEventDrag={move.drag}
      onZrtEventDragcancel={move.cancel}
    />
  </ZrtButton>
);

function Dropzones({ move }: { move: Moving }) {
  const places = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const listening = new AbortController();
    const heard = { zrtEventDragenter: move.enter, zrtEventDrop: move.drop } as unknown as Record<
      string,
      EventListener
    >;
    for (const [name, hear] of Object.entries(heard))
      places.current!.addEventListener(name, hear, { signal: listening.signal });
    return () => listening.abort();
  });
  return (
    <div ref={places} className="chat-dropzones">
      {Object.values(ChatDropzone)
        .toReversed()
        .map((id) => (
          <div key={id} id={id} />
        ))}
    </div>
  );
}
