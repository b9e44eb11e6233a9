namespace Trillium.Kit;

/// <summary>A tile or piece that is matched in groups of three.</summary>
public interface IMatched
{
    /// <summary>Objects with the same number match.</summary>
    int Kind { get; }
}
