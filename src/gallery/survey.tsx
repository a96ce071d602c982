/*
 * Runs one survey with a question of each of several types, and prints the submitted answers as
 * JSON below it. A button switches between all questions on one page and one after the other.
 */
import { useState } from 'react';
import { Survey } from '../ui/extras';
import { Button, Text, View } from '../ui/kit';

/**
 * Question and its types hang on Survey itself, so one import brings all three.
 */
const { Question, QUESTION_TYPES } = Survey;

export default function Surveys() {
  // Also serves as the key of the Survey: switching changes it from 'false' to 'true', so React
  // mounts a new survey and the answers typed so far are dropped.
  const [inline, setInline] = useState(false);
  // Held outside the Survey, so the last submitted answers stay visible after the layout is
  // switched.
  const [sent, setSent] = useState<object>();
  return (
    <View flex level="1">
      <Button appearance="ghost" onPress={() => setInline(!inline)}>
        {inline ? 'One after the other' : 'All on one page'}
      </Button>
      <Survey key={String(inline)} inline={inline} name="After the first evening" onSubmit={setSent}>
        <Question id="name" question="What are you called at the table?" required />
        <Question
          id="fun"
          type={QUESTION_TYPES.NUMBER_RATING}
          options={[1, 2, 3, 4, 5]}
          question="How was it?"
          required
        />
        <Question id="again" type={QUESTION_TYPES.BOOLEAN} question="Will you come again?" required />
        <Question
          field="part"
          type={QUESTION_TYPES.LIST}
          options="The story;The fights;The biscuits"
          question="What did you like best?"
        />
        <Question id="day" type={QUESTION_TYPES.DATE} question="When do we meet next?" />
        <Question id="seats" type={QUESTION_TYPES.NUMBER} question="How many friends will you bring?" />
        <Question id="more" type={QUESTION_TYPES.TEXT_AREA} question="Anything else?" />
      </Survey>
      {!!sent && (
        <Text testID="sent" category="c1" appearance="hint" m={10}>
          {JSON.stringify(sent)}
        </Text>
      )}
    </View>
  );
}
