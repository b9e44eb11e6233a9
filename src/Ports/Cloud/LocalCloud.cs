using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>The cloud of this machine, in the game's own process: nothing to set up, and always there.</summary>
public sealed class LocalCloud : ClientCloud
{
    readonly CloudHost host;
    readonly bool isShared;

    /// <summary>For all players whose games share the folder. It works on a thread of its own, so that no frame waits for the disk.</summary>
    public LocalCloud(string folder, DeviceKey key, CloudSettings settings)
    {
        host = new(new SqliteDatabase(Path.Combine(folder, "cloud.db"), canBeginAnew: true), settings, log: Log.Warn);
        host.Start();
        Use(tell => host.Connect(tell), key);
    }

    /// <summary>In the memory, for as long as the host lives. Games that are given one host meet there; all its work is done in their
    /// frames.</summary>
    public LocalCloud(CloudHost? host = null, DeviceKey? key = null)
    {
        isShared = host is not null;
        this.host = host ?? new(new SqliteDatabase(), log: Log.Warn);
        Use(tell => new FrameLine(this.host, tell), key ?? new());
    }

    public override void Dispose()
    {
        base.Dispose();
        if (!isShared) host.Dispose();
    }

    /// <summary>Lets the host work in the frame after each message.</summary>
    sealed class FrameLine(CloudHost host, Action<Fields> tell) : ILine
    {
        readonly Game game = Game.Current;
        readonly ILine line = Open(host, tell);

        public void Send(Fields message)
        {
            line.Send(message);
            game.Post(host.Work);
        }

        public void Dispose() => line.Dispose();

        static ILine Open(CloudHost host, Action<Fields> tell)
        {
            Game.Current.Post(host.Work);
            return host.Connect(tell);
        }
    }
}
