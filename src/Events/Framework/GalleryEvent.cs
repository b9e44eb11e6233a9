using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>An event for the gallery that is nothing but its button.</summary>
sealed class PictureEvent(string text, int news = 0, int level = 1) : GameEvent(new("picture", "Event"))
{
    public override int LevelRequired => level;
    public override bool IsEnableInHomeUI => true;
    protected override string ButtonText => text;
    protected override int Waiting => news;

    protected override Box BuildIcon() => new Icon("icons/weekly");
    protected override void Show() { }
    internal override void FetchConfig() { }
    internal override void Update(DateTime now) { }
}
