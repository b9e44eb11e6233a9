namespace Trillium.Ports;

/// <summary>A network that has no ads: every load fails, so that nobody waits for one.</summary>
public sealed class NoAds : IAdNetwork
{
    public event Action<AdFormat, AdEvent, AdInfo>? Happened;

    public bool IsInitialised { get; private set; }
    public string Country => "";

    public void Initialise(string key, Action initialised) => Port.Answer(_ =>
    {
        IsInitialised = true;
        initialised();
    }, true);

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) { }
    public void Load(AdFormat format, string unit) => Fail(format, AdEvent.LoadFailed, unit, "");
    public bool IsReady(AdFormat format, string unit) => false;
    public void Show(AdFormat format, string unit, string placement) => Fail(format, AdEvent.DisplayFailed, unit, placement);
    public void CreateBanner(string unit) { }
    public void ShowBanner(bool isShown) { }

    void Fail(AdFormat format, AdEvent what, string unit, string placement) =>
        Port.Answer(info => Happened?.Invoke(format, what, info), new AdInfo(unit, "none", placement, 0, "", format == AdFormat.Rewarded ? "reward" : "inter"));
}
