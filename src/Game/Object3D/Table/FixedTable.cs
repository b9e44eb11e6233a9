namespace Trillium.Object3D;

/// <summary>A table on which one certain game lies, each time anew.</summary>
public sealed class FixedTable(TableSetup setup) : TableController
{
    public override string ReportedAs => "table";
    protected override bool Teaches => false;

    /// <summary>There is nothing to take along.</summary>
    public override void LetChoose(Action begin) => begin();

    protected override TableSetup NextGame() => setup;
}
