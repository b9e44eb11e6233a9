using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A cloud in the game's own process. It needs neither setup nor a network.</summary>
public sealed class LocalCloud : ClientCloud
{
    readonly CloudHost host;
    readonly bool isHostShared, usesSystemClock;

    /// <summary>Creates a cloud that shares its database with all games that use this folder. It has its own thread, so that no frame waits for the
    /// disk.</summary>
    public LocalCloud(string folder, DeviceKey key, CloudSettings settings)
    {
        host = new(new SqliteDatabase(Path.Combine(folder, "cloud.db"), canReplaceDamaged: true), settings, log: Log.Warn);
        host.Start();
        usesSystemClock = true;
        Initialize(onMessage => host.Connect(onMessage), key);
    }

    /// <summary>Creates a cloud that processes requests on the game's main thread. Without a host, its data is kept in memory.</summary>
    public LocalCloud(CloudHost? host = null, DeviceKey? key = null)
    {
        isHostShared = host is not null;
        this.host = host ?? new(new SqliteDatabase(), log: Log.Warn);
        Initialize(onMessage => new MainThreadConnection(this.host, onMessage), key ?? new());
    }

    /// <summary>The time of the host, whose clock can be set while the game runs.</summary>
    public override DateTimeOffset Now => usesSystemClock ? TimeProvider.System.GetUtcNow() : base.Now;

    public override void Dispose()
    {
        base.Dispose();
        if (!isHostShared) host.Dispose();
    }

    /// <summary>Processes the host's requests on the game's main thread, because the host has no thread of its own.</summary>
    sealed class MainThreadConnection(CloudHost host, Action<Fields> onMessage) : ICloudConnection
    {
        readonly Game game = Game.Current;
        readonly ICloudConnection connection = Open(host, onMessage);

        public void Send(Fields message)
        {
            connection.Send(message);
            game.Post(host.Work);
        }

        public void Dispose() => connection.Dispose();

        static ICloudConnection Open(CloudHost host, Action<Fields> onMessage)
        {
            Game.Current.Post(host.Work);
            return host.Connect(onMessage);
        }
    }
}
