import difference from 'lodash/difference';
import union from 'lodash/union';
import { useEffect, useState } from 'react';
import { MINUTE } from '../../core/time';
import { Aloud, Text } from '../../ui/kit';
import { useSpokenName } from './useSpokenName';

function PersonAloud({ userId }: { userId: string }) {
  const name = useSpokenName(userId);
  return name ? <Text>{`${name} is typing`}</Text> : null;
}

/** Names who types once, and again only after a silence: else it would be read before each of their messages. */
export function TypingAloud({ people }: { people: string[] }) {
  const [named, setNamed] = useState<string[]>([]);
  useEffect(() => {
    if (people.length) return () => setNamed(before => union(before, people));
    const timer = setTimeout(() => setNamed([]), MINUTE);
    return () => clearTimeout(timer);
    // oxlint-disable-next-line react/exhaustive-deps -- the list is new at each drawing, its people are not
  }, [people.join()]);
  return (
    <Aloud>
      {difference(people, named).map(userId => (
        <PersonAloud key={userId} userId={userId} />
      ))}
    </Aloud>
  );
}
