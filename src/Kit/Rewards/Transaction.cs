namespace Trillium.Kit;

/// <summary>A gain or an expense: of what, how many, and what for.</summary>
public readonly record struct Booking(string What, int Change, string Reason);
