using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The countries that players can choose. The last one stands for all others.</summary>
public sealed class Countries
{
    Countries()
    {
        var lines = Content.ReadText("countries").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        All = [.. lines.Select(line => line.Split('\t')).Select(parts => new Country(parts[0], parts[^1]))];
        if (All.Count == 0) All = [new("OTH", "Other Regions")];
    }

    public static Countries I => Game.Current.Get(() => new Countries());

    public IReadOnlyList<Country> All { get; }

    /// <summary>Returns the country with this code, or the last one if there is none.</summary>
    public Country Find(string code) => All.FirstOrDefault(country => country.Code == code) ?? All[^1];
}
