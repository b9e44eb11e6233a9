namespace Trillium.Ports;

public sealed class NoAudioAds : IAudioAds
{
    public bool IsPlaying => false;
    public void Show(string location, Action<bool> played) => Port.Answer(played, false);
    public void Remove() { }
}
