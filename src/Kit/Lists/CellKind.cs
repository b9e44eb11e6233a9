namespace Trillium.Kit;

public enum CellKind
{
    Usual,
    /// <summary>The one that counts now.</summary>
    Chosen,
    /// <summary>One that is over.</summary>
    Done,
}
