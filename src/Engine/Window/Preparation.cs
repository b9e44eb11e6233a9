namespace Trillium.Engine;

/// <summary>Pictures that are being made ready to be shown at once.</summary>
public sealed class Preparation
{
    readonly List<Print> prints;

    internal Preparation(List<Print> prints) => this.prints = prints;

    public bool IsDone => Share == 1;

    /// <summary>How much of it is done, from 0 to 1.</summary>
    public float Share => prints.Count == 0 ? 1 : (float)prints.Count(print => print.Sheet is not null) / prints.Count;
}
