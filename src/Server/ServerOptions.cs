using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Reads the command line ("--port") and environment variables ("TRILLIUM_PORT").</summary>
sealed class ServerOptions
{
    public const string Help = """
        usage: ./serve [OPTION VALUE]...

        Starts the server and prints its address. Players connect with ./play --cloud ADDRESS

          --listen ADDRESS      address to listen on: 0.0.0.0 for all networks over IPv4, :: also over IPv6. Default: 0.0.0.0 with a
                                certificate, else only this machine
          --port NUMBER         default: 5200
          --certificate FILE    TLS certificate with its chain (PEM), by which players can verify the server. A renewed file is loaded
                                within a minute
          --key FILE            private key of the certificate (PEM), unless the same file contains it
          --data FOLDER         folder of the database. Default: "cloud"
          --postgres ADDRESS    uses PostgreSQL instead of --data. Several servers can share it: "Host=db;Database=trillium;Username=NAME"
          --neighbours NUMBER   number of simulated players. A lower number than before removes none. Default: 400
          --accounts NUMBER     maximum number of new accounts per hour from one network address. Default: 60
          --lines NUMBER        maximum number of connections from one network address. Default: 200
          --proxy ADDRESS       a proxy on another machine, which is trusted to name its clients' addresses
          --unrank NAME         removes a player or team from the rankings, or lets them in again, lists all who are removed, and exits.
                                The server can keep running. --unrank "" changes nothing
          --mute NAME           deletes a player's messages and accepts no new ones, nor a new name or team text, until the same command
                                is repeated. Otherwise the same as --unrank

        Each option can also be an environment variable: --postgres is TRILLIUM_POSTGRES.
        """;

    static readonly string[] optionNames =
        ["listen", "port", "certificate", "key", "data", "postgres", "neighbours", "accounts", "lines", "proxy", "unrank", "mute"];

    readonly IConfiguration settings;

    /// <summary>Throws a <see cref="StartupException"/> for an unknown option or an invalid value.</summary>
    public ServerOptions(string[] args)
    {
        var values = new Dictionary<string, string?>();
        for (var i = 0; i < args.Length; i++)
        {
            var parts = args[i].Split('=', 2);
            if (!parts[0].StartsWith("--", StringComparison.Ordinal) || !optionNames.Contains(parts[0][2..]))
                throw new StartupException($"Unknown option \"{parts[0]}\"; --help lists all options");
            if (parts.Length == 1 && ++i == args.Length) throw new StartupException($"{parts[0]} needs a value");
            values[parts[0][2..]] = parts.Length == 2 ? parts[1] : args[i];
        }
        settings = new ConfigurationBuilder().AddEnvironmentVariables("TRILLIUM_").AddInMemoryCollection(values).Build();
        if (settings["key"] is { Length: > 0 } && settings["certificate"] is null or "") throw new StartupException("--key needs a --certificate");
        Certificate = Read("certificate", "", path => path.Length == 0 ? null
            : new ServerCertificate(path, settings["key"] is { Length: > 0 } keyPath ? keyPath : path));
        // Without a certificate an attacker could pose as this server, so by default only this machine can connect.
        ListenAddress = Read("listen", Certificate is null ? "127.0.0.1" : "0.0.0.0", ParseAddress);
        Port = ReadNumber("port", 5200);
        MaxNeighbours = ReadNumber("neighbours", 400);
        MaxHourlyAccountsPerNetwork = ReadNumber("accounts", CloudSettings.Default.MaxHourlyAccountsPerNetwork, max: 1_000_000);
        MaxConnectionsPerNetwork = ReadNumber("lines", CloudSettings.Default.MaxConnectionsPerNetwork, min: 1);
        TrustedProxy = Read("proxy", "", address => address.Length == 0 ? null : ParseAddress(address));
        if (settings["unrank"] is { } unrankedName) Ban = (BanList.Leaderboards, unrankedName);
        if (settings["mute"] is { } mutedName)
            Ban = Ban is null ? (BanList.Messages, mutedName) : throw new StartupException("Use either --unrank or --mute");
        DataFolder = Read("data", "cloud", path => File.Exists(path)
            ? throw new FormatException($"{path} is a file, or a folder that this user may not open") : Path.GetFullPath(path));
        Postgres = Read("postgres", "", OpenPostgres);
    }

    public ServerCertificate? Certificate { get; }
    public IPAddress ListenAddress { get; }
    public int Port { get; }
    /// <summary>Maximum number of simulated players to create.</summary>
    public int MaxNeighbours { get; }
    /// <summary>Maximum number of new accounts per hour from one network.</summary>
    public int MaxHourlyAccountsPerNetwork { get; }
    public int MaxConnectionsPerNetwork { get; }
    public IPAddress? TrustedProxy { get; }
    public string DataFolder { get; }
    /// <summary>The player or team to ban or to let in again, by name or id. The name is empty to only list who is banned. Null to start the
    /// server.</summary>
    public (BanList List, string Name)? Ban { get; }
    public PostgresDatabase? Postgres { get; }

    /// <summary>Environment variables that look like an option but are none, such as misspelt ones.</summary>
    public IEnumerable<string> UnknownVariables => settings.AsEnumerable().Select(setting => setting.Key)
        .Except(optionNames, StringComparer.OrdinalIgnoreCase).Select(name => $"TRILLIUM_{name}");

    /// <summary>Rejects single numbers, such as a port, which would be valid IPv4 addresses.</summary>
    static IPAddress ParseAddress(string text) => text.AsSpan().ContainsAny('.', ':') && IPAddress.TryParse(text, out var address) ? address
        : throw new FormatException($"Expected an IP address without a port, such as 0.0.0.0, not \"{text}\"");

    static PostgresDatabase? OpenPostgres(string connectionString)
    {
        try
        {
            return connectionString.Length == 0 ? null : new(connectionString);
        }
        catch (ArgumentException error)
        {
            throw new FormatException($"Expected \"Host=db;Database=trillium;Username=NAME;Password=SECRET\": {error.Message}");
        }
    }

    int ReadNumber(string name, int defaultValue, int min = 0, int max = ushort.MaxValue) => Read(name, $"{defaultValue}", text =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= min && number <= max ? number
            : throw new FormatException($"Expected a number from {min} to {max}"));

    T Read<T>(string name, string defaultValue, Func<string, T> parse)
    {
        try
        {
            return parse(settings[name] ?? defaultValue);
        }
        catch (Exception error) when (error is FormatException or OverflowException or ArgumentException or CryptographicException
            or IOException or UnauthorizedAccessException)
        {
            throw new StartupException($"--{name}: {error.Message}");
        }
    }
}
