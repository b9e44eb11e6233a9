namespace Trillium.Kit;

/// <param name="Code">Two letters, or "OTH" for other regions.</param>
public sealed record Country(string Code, string Name)
{
    /// <summary>Name of the picture of the flag.</summary>
    public string Flag => $"flags/{Code.ToLowerInvariant()}";
}
