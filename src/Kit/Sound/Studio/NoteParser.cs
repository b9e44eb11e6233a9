namespace Trillium.Kit;

/// <summary>Parses notes written as words: "d5" plays a key, "d5+a5" two at once, "d5&gt;a5" slides, "-" holds the previous note, "." is silence. "!"
/// after a key makes it louder, "?" softer. Numbers are notes of the chord, with 0 for the bass.</summary>
static class NoteParser
{
    public static List<Note> Read(IEnumerable<Step> timedWords, int lowestKey = 0)
    {
        var notes = new List<Note>();
        var lastKeyCount = 0;
        foreach (var step in timedWords)
        {
            if (step.Word == "-")
            {
                for (var i = notes.Count - lastKeyCount; i < notes.Count; i++) notes[i] = notes[i] with { Length = notes[i].Length + step.Length };
                continue;
            }
            var keys = step.Word == "." ? [] : step.Word.Split('+');
            notes.AddRange(keys.Select(key => ParseNote(key, step, lowestKey)));
            lastKeyCount = keys.Length;
        }
        return notes;
    }

    static Note ParseNote(string text, Step step, int lowestKey)
    {
        var level = text[^1] switch { '!' => 1.4, '?' => 0.6, _ => 1 };
        var keys = text.TrimEnd('!', '?').Split('>');
        return new(step.Start, step.Length, ParseKey(keys[0]), ParseKey(keys[^1]), level);

        double ParseKey(string key) => int.TryParse(key, out var number) ? step.Chord!.Key(number, lowestKey) : Tuning.Key(key);
    }
}
