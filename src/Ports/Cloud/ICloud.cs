namespace Trillium.Ports;

/// <summary>The back end behind which accounts and everything shared between players lie.</summary>
public interface ICloud
{
    /// <summary>Answers whether it can be used; asked again, it tries again.</summary>
    void Connect(Action<bool> connected);
}
