namespace Trillium.Ports;

/// <summary>Sends HTTP requests.</summary>
public interface IWebClient
{
    /// <summary>Requests an HTTPS address. Calls back with the response text, or null after an error.</summary>
    void Get(string address, Action<string?> callback);

    /// <summary>Sends JSON to an HTTPS address or to this machine. Calls back with the response text, or null after an error.</summary>
    /// <param name="credential">Sent as bearer token.</param>
    void Post(string address, string json, string credential, Action<string?> callback);
}
