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
const arrowMoves: Readonly<Record<string, { x: number; y: number }>> = {
  ArrowLeft: { x: -step, y: 0 },
  ArrowRight: { x: step, y: 0 },
  ArrowUp: { x: 0, y: -step },
  ArrowDown: { x: 0, y: step },
};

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
  const move = useMoving({ dialog, isMovable: isOpen && !isCovering, isMinimized });
  useEscape(dialog, onClose, isOpen && isCovering);
  const position = inject(DrawerManager).isOpen ? besideDrawer(move.position) : move.position;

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
          style={isCovering ? undefined : position}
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

interface MovingOptions {
  dialog: RefObject<HTMLElement | null>;
  isMovable: boolean;
  isMinimized: boolean;
}

/** Keeps the position of the window, and lets the user move it by mouse, touch and keyboard. */
function useMoving({ dialog, isMovable, isMinimized }: MovingOptions) {
  const text = useText<Key>();
  const [place, setPlace] = useState({
    dropzone: ChatDropzone.FULLSCREEN as Dropzone,
    position: corners[ChatDropzone.BOTTOM_RIGHT]!,
  });
  const placeBeforeDrag = useRef(place);
  const nameOf = (dropzone: Dropzone) => text(`chat.place.${dropzone}` as Key);
  const boxOf = () => dialog.current!.getBoundingClientRect();

  // A minimized window may have been moved to a place that is too small for the full one. A closed
  // window has no size to check.
  useLayoutEffect(() => {
    if (!isMovable) return;
    const keepOnScreen = () =>
      setPlace(({ dropzone, position }) => ({
        dropzone,
        position: clampDialogPosition(position, boxOf()),
      }));
    keepOnScreen();
    addEventListener('resize', keepOnScreen);
    return () => removeEventListener('resize', keepOnScreen);
  }, [isMovable, isMinimized]);

  return {
    position: place.position,
    start({ detail }: DragEventOf<'zrtEventDragstart'>) {
      placeBeforeDrag.current = place;
      const firstId =
        place.dropzone === ChatDropzone.FULLSCREEN ? ChatDropzone.BOTTOM_RIGHT : place.dropzone;
      if (detail.keyboard) detail.initialize?.(document.getElementById(firstId));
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
      const arrowMove = arrowMoves[detail.key ?? ''];
      if (!arrowMove) return;
      const box = boxOf();
      setPlace({
        dropzone: ChatDropzone.FULLSCREEN,
        position: positionAt(box.left + arrowMove.x, box.top + arrowMove.y, box),
      });
    },
    drop({ detail, target }: DragEventOf<'zrtEventDrop'>) {
      if (detail.keyboard) return;
      const dropzone = (target as Element).id as Dropzone;
      const box = boxOf();
      setPlace({ dropzone, position: corners[dropzone] ?? positionAt(box.left, box.top, box) });
    },
    cancel({ detail }: DragEventOf<'zrtEventDragcancel'>) {
      const { dropzone } = placeBeforeDrag.current;
      if (detail.keyboard && dropzone !== ChatDropzone.FULLSCREEN)
        announce(text('chat.place.canceled', nameOf(dropzone)));
      setPlace(placeBeforeDrag.current);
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
    const element = places.current!;
    const onEnter = move.enter as unknown as EventListener;
    const onDrop = move.drop as unknown as EventListener;
    element.addEventListener('zrtEventDragenter', onEnter);
    element.addEventListener('zrtEventDrop', onDrop);
    return () => {
      element.removeEventListener('zrtEventDragenter', onEnter);
      element.removeEventListener('zrtEventDrop', onDrop);
    };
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
