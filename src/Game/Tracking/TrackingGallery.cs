using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tracking;

static class TrackingGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("consent", () => Show());
        gallery.Add("consent-cloud", () => Show(isCloudRemote: true));
    }

    static IEnumerator<Wait> Show(bool isCloudRemote = false)
    {
        if (isCloudRemote) Game.Current.Register<ICloud>(new RemoteCloud("http://192.168.100.20:5200", new()));
        Game.Current.Persistent.Add(new Canvas { Children = [new PlaceView(Places.I.Home)] });
        Game.Current.Persistent.Add(new ConsentForm(_ => { }));
        yield return Wait.Seconds(1);
    }
}
