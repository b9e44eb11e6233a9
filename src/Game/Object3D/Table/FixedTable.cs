namespace Trillium.Object3D;

/// <summary>A game mode on the 3D table in which every game has the same setup.</summary>
/// <param name="theme">Null for the everyday one.</param>
public sealed class FixedTable(TableSetup setup, TableTheme? theme = null) : TableController
{
    public override string AnalyticsName => "table";
    protected override bool ShowsTutorials => false;
    protected override TableTheme Theme => theme ?? base.Theme;

    /// <summary>Skips the booster selection.</summary>
    public override void Enter(Action begin) => begin();

    protected override TableSetup CreateNextSetup() => setup;
}
