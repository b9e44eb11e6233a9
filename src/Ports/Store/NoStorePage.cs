namespace Trillium.Ports;

public sealed class NoStorePage : IStorePage
{
    public bool IsThere => false;
    public void AskForUpdate(Action<bool> answer) => Port.Answer(answer, false);
    public void AskForReview(Action<bool> asked) => Port.Answer(asked, false);
    public void Open() { }
}
