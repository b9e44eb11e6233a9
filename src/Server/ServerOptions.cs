using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>What can be set at the start: behind "--", or in the environment behind "TRILLIUM_".</summary>
sealed class ServerOptions
{
    public const string Help = """
        usage: ./serve [OPTION VALUE]...

          --listen ADDRESS      where players reach it: 0.0.0.0 is everywhere. Without it only this machine does, unless there is a certificate
          --port NUMBER         usually 5200
          --certificate FILE    encrypts all that is sent (PEM)
          --key FILE            the certificate's key (PEM), where it does not stand in the same file
          --data FOLDER         keeps everything; usually "cloud"
          --postgres ADDRESS    keeps all but files in a PostgreSQL, which several servers can share: "Host=db;Database=trillium;Username=NAME"
          --neighbours NUMBER   invented people who keep the players company; usually 400
          --accounts NUMBER     so many players may begin behind one network address within an hour; usually 60
          --lines NUMBER        so many may play behind one network address at once; usually 200
          --proxy ADDRESS       a proxy on another machine, which is believed about the addresses of those who come through it
          --unrank NAME         starts nothing: takes a player or team out of the rankings, or lets them in again, also while a server is running

        Each can stand in the environment, too: --postgres as TRILLIUM_POSTGRES.
        """;

    static readonly string[] names =
        ["listen", "port", "certificate", "key", "data", "postgres", "neighbours", "accounts", "lines", "proxy", "unrank"];

    readonly IConfiguration settings;

    /// <summary>Throws a <see cref="StartFault"/> for whatever is not understood.</summary>
    public ServerOptions(string[] words)
    {
        var said = new Dictionary<string, string?>();
        for (var i = 0; i < words.Length; i++)
        {
            var parts = words[i].Split('=', 2);
            if (!parts[0].StartsWith("--", StringComparison.Ordinal) || !names.Contains(parts[0][2..]))
                throw new StartFault($"There is no option \"{parts[0]}\"; --help tells them all");
            if (parts.Length == 1 && ++i == words.Length) throw new StartFault($"{parts[0]} needs a value");
            said[parts[0][2..]] = parts.Length == 2 ? parts[1] : words[i];
        }
        settings = new ConfigurationBuilder().AddEnvironmentVariables("TRILLIUM_").AddInMemoryCollection(said).Build();
        if (settings["key"] is { Length: > 0 } && settings["certificate"] is null or "") throw new StartFault("--key needs a --certificate");
        Certificate = Read("certificate", "", file => file.Length == 0 ? null : Load(file, settings["key"]));
        // What is said without a certificate can be read on the way, so it stays on this machine unless somebody wants it otherwise.
        Listen = Read("listen", Certificate is null ? "127.0.0.1" : "0.0.0.0", IPAddress.Parse);
        Port = Number("port", 5200);
        Neighbours = Number("neighbours", 400);
        Accounts = Number("accounts", CloudSettings.Usual.AccountsAnHour, most: 1_000_000);
        Lines = Number("lines", CloudSettings.Usual.LinesAtOnce, least: 1);
        Proxy = Read("proxy", "", address => address.Length == 0 ? null : IPAddress.Parse(address));
        Folder = Read("data", "cloud", Path.GetFullPath);
        Postgres = Read("postgres", "", address => address.Length == 0 ? null : new PostgresDatabase(address));
    }

    public X509Certificate2? Certificate { get; }
    public IPAddress Listen { get; }
    public int Port { get; }
    public int Neighbours { get; }
    public int Accounts { get; }
    public int Lines { get; }
    public IPAddress? Proxy { get; }
    public string Folder { get; }
    public string? Unrank => settings["unrank"];
    public PostgresDatabase? Postgres { get; }

    int Number(string name, int usual, int least = 0, int most = ushort.MaxValue) => Read(name, $"{usual}", text =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= least && number <= most ? number
            : throw new FormatException($"This has to be a number from {least} to {most}"));

    T Read<T>(string name, string usual, Func<string, T> read)
    {
        try
        {
            return read(settings[name] ?? usual);
        }
        catch (Exception error) when (error is FormatException or OverflowException or ArgumentException or CryptographicException
            or IOException or UnauthorizedAccessException)
        {
            throw new StartFault($"--{name}: {error.Message}");
        }
    }

    /// <summary>Some systems only show a certificate that came with its key in one piece.</summary>
    static X509Certificate2 Load(string file, string? key)
    {
        using var certificate = X509Certificate2.CreateFromPemFile(file, key is "" ? null : key);
        return X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pkcs12), null);
    }
}
