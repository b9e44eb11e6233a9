using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A line on which answers come late or twice, and which breaks: before the cloud has heard what was sent, or before it has
/// answered.</summary>
sealed class WildLine : ILine
{
    readonly CloudHost host;
    readonly Action<Fields> tell;
    readonly Random random;
    ILine line;
    int generation;

    public WildLine(CloudHost host, Action<Fields> tell, Random random)
    {
        (this.host, this.tell, this.random) = (host, tell, random);
        line = Open();
    }

    public void Send(Fields message)
    {
        var fate = random.Next(60);
        if (fate != 0) line.Send(message);
        if (fate > 1) return;
        line.Dispose();
        line = Open();
    }

    public void Dispose()
    {
        generation++;
        line.Dispose();
    }

    ILine Open()
    {
        var current = ++generation;
        return host.Connect(message =>
        {
            // What was on its way when the line broke is lost.
            if (current != generation) return;
            tell(message);
            if (message.ContainsKey("answer") && random.Next(20) == 0) tell(message);
        });
    }
}
