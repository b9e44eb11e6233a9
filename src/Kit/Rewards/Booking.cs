namespace Trillium.Kit;

/// <summary>A gain or an expense: of what, how many, and what for.</summary>
public readonly record struct Booking(string What, int Change, string Reason)
{
    /// <summary>Where the number is stored, if there is one.</summary>
    public string? Key { get; init; }
}
