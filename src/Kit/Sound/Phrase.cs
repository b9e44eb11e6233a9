namespace Trillium.Kit;

/// <summary>One word of a row of notes, and the time it fills.</summary>
readonly record struct Step(string Text, double Start, double Length);

/// <summary>
/// Reads rows of notes in which every word is one step: "d5" strikes a key, "d5+a5" two at once, "d5>a5" slides from one to the other,
/// "-" holds on, "." is silence. A "!" behind a key makes it louder, a "?" softer.
/// </summary>
static class Phrase
{
    public static List<Note> Read(IEnumerable<Step> steps, Func<string, double> key)
    {
        var notes = new List<Note>();
        var struck = 0;
        foreach (var step in steps)
        {
            if (step.Text == "-")
            {
                for (var i = notes.Count - struck; i < notes.Count; i++) notes[i] = notes[i] with { Length = step.Start + step.Length - notes[i].Start };
                continue;
            }
            var keys = step.Text == "." ? [] : step.Text.Split('+');
            notes.AddRange(keys.Select(text => Strike(text, step, key)));
            struck = keys.Length;
        }
        return notes;
    }

    static Note Strike(string text, Step step, Func<string, double> key)
    {
        var level = text[^1] switch { '!' => 1.4, '?' => 0.6, _ => 1 };
        var slide = text.TrimEnd('!', '?').Split('>');
        return new(step.Start, step.Length, key(slide[0]), key(slide[^1]), level);
    }
}
