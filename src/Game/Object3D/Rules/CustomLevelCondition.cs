namespace Trillium.Object3D;

/// <summary>Determines to which levels a rule applies. Levels count from 1, as players see them.</summary>
sealed class CustomLevelCondition
{
    readonly Func<int, bool> matches;
    readonly Func<int, int> getValueIndex;

    CustomLevelCondition(Func<int, bool> matches, Func<int, int> getValueIndex) => (this.matches, this.getValueIndex) = (matches, getValueIndex);

    /// <summary>Parses the key of a rule: "odd", "even", "hard" (every tenth level), "7" (one level), "%3" (every third level), "from20", "to5" or
    /// "level" (all levels). Other keys match no level.</summary>
    public static CustomLevelCondition CreateFrom(string key)
    {
        int number;
        return key switch
        {
            "odd" => new(level => level % 2 == 1, level => (level - 1) / 2),
            "even" => DivisibleBy(2),
            "hard" => DivisibleBy(10),
            _ when int.TryParse(key, out number) => new(level => level == number, _ => 0),
            _ when key.Contains('%') && int.TryParse(key[1..], out number) => DivisibleBy(number),
            _ when ContainsAny("from", "From", "FROM") && int.TryParse(key[4..], out number) =>
                new(level => level >= number, level => level - number),
            _ when ContainsAny("to", "To", "TO") && int.TryParse(key[2..], out number) => new(level => level <= number, level => level - 1),
            "level" => new(_ => true, level => level),
            _ => new(_ => false, level => level - 1),
        };

        bool ContainsAny(params ReadOnlySpan<string> words)
        {
            foreach (var word in words)
                if (key.Contains(word)) return true;
            return false;
        }
    }

    /// <summary>Whether the rule applies to a level.</summary>
    public bool IsCorrectCondition(int level) => matches(level);

    /// <summary>Returns the index of the rule's value that applies to a level. The caller must take it modulo the number of values.</summary>
    public int GetIndexByLevel(int level) => Math.Max(0, getValueIndex(level));

    static CustomLevelCondition DivisibleBy(int number) =>
        new(level => number != 0 && level % number == 0, level => number > 0 ? level / number - 1 : 0);
}
