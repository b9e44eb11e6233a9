using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tracking;

static class TrackingPictures
{
    public static void Register(Gallery gallery) => gallery.Add("consent", Show);

    static IEnumerator<Wait> Show()
    {
        Game.Current.Lasting.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        Game.Current.Lasting.Add(new ConsentForm(_ => { }));
        yield return Wait.Seconds(1);
    }
}
