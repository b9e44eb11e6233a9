namespace Trillium.Kit;

/// <summary>A tile or piece of which three of a kind match.</summary>
public interface IMatched
{
    /// <summary>The number of its kind.</summary>
    int Kind { get; }
}
