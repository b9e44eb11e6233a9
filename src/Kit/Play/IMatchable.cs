namespace Trillium.Kit;

/// <summary>A tile or piece that is matched in groups of three.</summary>
public interface IMatchable
{
    /// <summary>Three objects with the same number are a match.</summary>
    int Kind { get; }
}
