namespace Trillium.Ports;

/// <summary>Sends HTTP requests, to HTTPS addresses or to this machine.</summary>
public interface IWebClient
{
    /// <summary>Calls back with the response text, or null after an error.</summary>
    void Get(string address, Action<string?> callback);

    /// <summary>Sends JSON. Calls back with the response text, or null after an error.</summary>
    /// <param name="bearerToken">Sent as bearer token.</param>
    void Post(string address, string json, string bearerToken, Action<string?> callback);
}
