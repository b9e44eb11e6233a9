namespace Trillium.Tools;

/// <summary>Reads options that have a number, such as "--days 5".</summary>
static class NumberOptions
{
    /// <summary>Returns the numbers of the given options. Throws if there are other arguments.</summary>
    public static Dictionary<string, int> Read(string[] args, params string[] names)
    {
        Dictionary<string, int> numbers = [];
        foreach (var option in args.Chunk(2))
        {
            if (!names.Contains(option[0])) throw new UsageException($"There is no option \"{option[0]}\".");
            if (option.Length == 1 || !int.TryParse(option[1], out var number)) throw new UsageException($"{option[0]} requires a number.");
            numbers[option[0]] = number;
        }
        return numbers;
    }
}
