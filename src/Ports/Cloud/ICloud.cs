using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>What players share. Every request is answered exactly once, on the main thread, in a later frame, also when the line is cut.</summary>
public interface ICloud
{
    /// <summary>Answers whether it can be used; asked again, it tries again.</summary>
    void Connect(Action<bool> connected);

    /// <summary>It is known that nobody answers just now; that ends by itself.</summary>
    bool IsCut => false;

    /// <summary>The time by which the cloud dates all that players share; that of the device until it is known.</summary>
    DateTimeOffset Now => Game.Current.Time.GetUtcNow();

    /// <summary>Somebody answers, but is older than this game: nothing goes on until it has been upgraded.</summary>
    bool IsOlder => false;

    IAccounts Accounts { get; }
    IDocuments Documents { get; }
    IFunctions Functions { get; }
}
