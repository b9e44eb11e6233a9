namespace Trillium.Ports;

/// <summary>Reads what lies on the web.</summary>
public interface IWeb
{
    /// <summary>Answers the text at a safe address; null when nobody can be reached there or the answer is an error.</summary>
    void Get(string address, Action<string?> answer);

    /// <summary>Sends JSON to a safe address, or to one of this machine, and answers what comes back; null as above.</summary>
    /// <param name="credential">Tells the service who asks.</param>
    void Post(string address, string json, string credential, Action<string?> answer);
}
