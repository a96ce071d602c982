import {
  type CSSProperties,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { SYSTEM_TYPES } from '../../../core/constants';
import { useTranslation } from '../../../i18n';
import { checkIsMessageGone } from '../../../messaging/queue/changes';
import { useTheme } from '../../../ui/kit';
import { guardRow } from '../../../ui/kit/Boundary';
import {
  enterLastRow,
  enterLastRowFromEnd,
  NEWS_ROW,
  OPEN_ROW,
  TEXT_ROW,
  walkRows,
} from '../../../ui/kit/walkRows';
import { ChatMessage } from '../../message';
import { LoadingMore, TOP_ROOM, TYPING_BAR_ROOM } from '../ListEnds';
import type { ListRow } from '../logic';
import type { ListViewProps } from '../types';
import { createScroller } from './createScroller';
import { useEndKeys } from './useEndKeys';

/** The message list in browsers: in reading order, with only the rows near the screen in the page. */
export function ChatMessagesWeb({ ref, chatSettings, ...props }: ListViewProps) {
  const { t } = useTranslation();
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const [scroller] = useState(() => createScroller(redraw));
  const area = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const rows = useRef<HTMLDivElement>(null);
  const foot = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => scroller, [scroller]);

  useLayoutEffect(() => {
    if (!area.current || !rows.current || !foot.current) return;
    scroller.onDrawn({ scroller: area.current, rows: rows.current, foot: foot.current }, props);
  });
  const onEndKey = useEndKeys(rows, scroller, props);

  useLayoutEffect(() => {
    const element = area.current;
    if (!element || !content.current) return undefined;
    // Before the browser paints: what has come into view must be drawn.
    const onScroll = () => flushSync(scroller.onScroll);
    const sizes = new ResizeObserver(() => flushSync(scroller.onResize));
    sizes.observe(element);
    sizes.observe(content.current);
    element.addEventListener('scroll', onScroll, { passive: true });
    return () => {
      sizes.disconnect();
      element.removeEventListener('scroll', onScroll);
      scroller.stop();
    };
  }, [scroller]);

  useEffect(() => {
    // A much enlarged page scrolls around the list: the newest messages are seen, not the header.
    const end = area.current?.getBoundingClientRect().bottom ?? 0;
    document.documentElement.scrollTop += end - window.innerHeight;
  }, []);

  const { visibleMessages, loadingOlder, loadingNewer } = props;
  const { first, end, above, below } = scroller.getDrawing(visibleMessages);
  return (
    // Browsers let keys scroll only what can have the focus. Rows that come while one scrolls are no news to read aloud.
    <div
      ref={area}
      tabIndex={0}
      role="log"
      aria-label={t('client:chat.messages')}
      aria-live="off"
      {...enterLastRow}
      onKeyDownCapture={onEndKey}
      style={styles.area}
    >
      <div ref={content} style={styles.content}>
        <div style={{ paddingTop: TOP_ROOM }}>
          <LoadingMore loading={loadingOlder} />
        </div>
        <Unseen height={above} />
        <div {...walkRows}>
          <div ref={rows} role="list">
            {visibleMessages.slice(first, end).map((message, i) => (
              <div
                key={message.key}
                data-key={message.key}
                data-row={getRowKind(message)}
                role="listitem"
                style={styles.row}
              >
                {guardRow(
                  message,
                  <ChatMessage
                    currentMessage={message}
                    previousMessage={visibleMessages[first + i - 1]}
                    chatSettings={chatSettings}
                  />,
                )}
              </div>
            ))}
          </div>
          <div {...enterLastRowFromEnd} style={styles.end} />
        </div>
        <Unseen height={below} />
        <div ref={foot} style={{ paddingBottom: TYPING_BAR_ROOM - 2 * FOOT_PADDING }}>
          <LoadingMore loading={loadingNewer} emptyPadding={FOOT_PADDING} />
        </div>
      </div>
    </div>
  );
}

/** What happened, and what is gone, is only text; where the chat begins there may be first steps to take. */
const getRowKind = (message: ListRow) => {
  if (message.system === SYSTEM_TYPES.NO_MORE_MESSAGES) return OPEN_ROW;
  if (message.system === SYSTEM_TYPES.NEW) return NEWS_ROW;
  return message.system || checkIsMessageGone(message) ? TEXT_ROW : '';
};

const FOOT_PADDING = 8;

/** The room of rows that are not in the page. Who scrolls faster than they can be drawn sees their shapes. */
function Unseen({ height }: { height: number }) {
  const theme = useTheme();
  const shape = theme.backgroundBasicColor3;
  return (
    <div
      style={{
        height,
        backgroundImage: `linear-gradient(transparent 24px, ${shape} 24px)`,
        backgroundSize: '55% 84px',
        backgroundRepeat: 'repeat-y',
        backgroundPosition: '10px 0',
      }}
    />
  );
}

const styles = {
  // Drawn upwards: the newest end stays where it is while older rows come.
  area: {
    flex: 1,
    minHeight: 0,
    display: 'flex',
    flexDirection: 'column-reverse',
    overflowX: 'hidden',
    overflowY: 'auto',
    overflowAnchor: 'none',
    overscrollBehavior: 'contain',
    // What the keys lead to comes to stand below the pinned message.
    scrollPaddingTop: TOP_ROOM,
    outlineOffset: -2,
  },
  content: { flexShrink: 0, width: '100%', maxWidth: 820, alignSelf: 'center' },
  // In view, as browsers scroll to what takes the focus.
  end: { position: 'sticky', bottom: '50%' },
  // Its margins count.
  row: { display: 'flow-root', outlineOffset: -2 },
} satisfies Record<string, CSSProperties>;
