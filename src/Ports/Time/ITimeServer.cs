namespace Trillium.Ports;

/// <summary>Somebody outside who knows what time it is.</summary>
public interface ITimeServer
{
    /// <summary>Answers null when it cannot be reached or tells no time.</summary>
    void Ask(Action<DateTimeOffset?> answer);
}
