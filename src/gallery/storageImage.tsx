/*
 * Loads a picture from the file storage by a path typed into a field, and shows a bundled image
 * behind a text. The sign-in is looked up first, and nothing is rendered until it has answered, so
 * the storage image does not mount before that.
 */
import { useEffect, useState } from 'react';
import placeholder from '../../common/assets/images/empty/photos.png';
import { loadAuth } from '../core/cloud';
import { catchError } from '../core/errors';
import { ImageBackground, ImageStorage } from '../ui/extras';
import { Form, Text } from '../ui/kit';
import { Page, Section } from './parts';

/** The storage tells its links only to who is signed in: open the app once before. */
export default function StorageImage() {
  const [path, setPath] = useState('');
  // Three states: undefined while the answer is awaited, null when there is no user or no email,
  // otherwise the email.
  const [userName, setUserName] = useState<string | null>();
  useEffect(() => {
    // The handler for failures is the second argument of then, so it covers loadAuth alone.
    loadAuth().then(user => setUserName(user?.email ?? null), catchError('StorageImage'));
  }, []);
  if (userName === undefined) return null;
  return (
    <Page>
      <Section title="A picture of the file storage" column>
        <Text appearance="hint">{userName ?? 'Nobody is signed in'}</Text>
        <Form.Search label="Path" value={path} onChangeText={next => setPath(String(next))} />
        <ImageStorage
          path={path}
          placeholder={placeholder}
          accessibilityLabel="Stored picture"
          style={{ width: 160, height: 160 }}
        />
      </Section>
      <Section title="Behind a text">
        <ImageBackground source={placeholder} style={{ width: 240, height: 160, padding: 12 }}>
          <Text category="h5">In front</Text>
        </ImageBackground>
      </Section>
    </Page>
  );
}
