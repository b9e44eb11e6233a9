using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Where players may come from, in the order in which a list shows them. The last stands for all others.</summary>
public sealed class Countries
{
    Countries()
    {
        var lines = Content.Text("countries").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        All = [.. lines.Select(line => line.Split('\t')).Select(parts => new Country(parts[0], parts[^1]))];
        if (All.Count == 0) All = [new("OTH", "Other Regions")];
    }

    /// <summary>Read when first asked for.</summary>
    public static Countries I => Game.Current.Get(() => new Countries());

    public IReadOnlyList<Country> All { get; }

    /// <summary>The country with this code; that of all others when there is none.</summary>
    public Country Find(string code) => All.FirstOrDefault(country => country.Code == code) ?? All[^1];
}
