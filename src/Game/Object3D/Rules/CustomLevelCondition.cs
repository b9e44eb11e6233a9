namespace Trillium.Object3D;

/// <summary>For which levels a rule holds, and which of them a level is, counted from 0. Levels count from 1, as players see them.</summary>
sealed class CustomLevelCondition
{
    readonly Func<int, bool> holds;
    readonly Func<int, int> index;

    CustomLevelCondition(Func<int, bool> holds, Func<int, int> index) => (this.holds, this.index) = (holds, index);

    /// <summary>Reads the key of a rule: "odd", "even", "hard" for every tenth level, "7" for one, "%3" for every third, "from20", "to5",
    /// and "level" for all. Any other key never holds.</summary>
    public static CustomLevelCondition CreateFrom(string key)
    {
        int number;
        return key switch
        {
            "odd" => new(level => level % 2 == 1, level => (level - 1) / 2),
            "even" => Divisible(2),
            "hard" => Divisible(10),
            _ when int.TryParse(key, out number) => new(level => level == number, _ => 0),
            _ when key.Contains('%') && int.TryParse(key[1..], out number) => Divisible(number),
            _ when Has("from", "From", "FROM") && int.TryParse(key[4..], out number) => new(level => level >= number, level => level - number),
            _ when Has("to", "To", "TO") && int.TryParse(key[2..], out number) => new(level => level <= number, level => level - 1),
            "level" => new(_ => true, level => level),
            _ => new(_ => false, level => level - 1),
        };

        bool Has(params ReadOnlySpan<string> words)
        {
            foreach (var word in words)
                if (key.Contains(word)) return true;
            return false;
        }
    }

    public bool IsCorrectCondition(int level) => holds(level);

    public int GetIndexByLevel(int level) => Math.Max(0, index(level));

    static CustomLevelCondition Divisible(int number) =>
        new(level => number != 0 && level % number == 0, level => number > 0 ? level / number - 1 : 0);
}
