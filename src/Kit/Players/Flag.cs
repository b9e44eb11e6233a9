using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The round flag of a country; a globe if the country is unknown.</summary>
public sealed class Flag(string countryCode = "") : Icon(Countries.I.Find(countryCode).Flag)
{
    /// <summary>Code of the country whose flag is shown.</summary>
    public string Country { set => Picture = Picture.Find(Countries.I.Find(value).Flag); }
}
