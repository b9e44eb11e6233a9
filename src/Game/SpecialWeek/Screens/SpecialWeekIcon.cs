using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The picture of the present feast, on its button at home. The button stands from the start of the game; feasts come and go.</summary>
sealed class SpecialWeekIcon : Icon
{
    SpecialWeekType? shown;

    public SpecialWeekIcon() : base(SpecialWeekType.All[0].Icon) { }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    protected override void OnEnable() => Refresh();

    void Refresh()
    {
        if (SpecialWeekManager.I.MasterData?.Type is not { } type || type == shown) return;
        shown = type;
        Picture = Picture.Find(type.Icon);
    }
}
