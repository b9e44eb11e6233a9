namespace Trillium.Ports;

/// <summary>Reads what lies on the web.</summary>
public interface IWeb
{
    /// <summary>Answers the text at a safe address; null when nobody can be reached there or the answer is an error.</summary>
    void Get(string address, Action<string?> answer);
}
