using System.Net;
using System.Security.Cryptography.X509Certificates;
using Trillium.Cloud;
using Trillium.Server;

// Each setting stands behind "--" at the start, or in the environment behind "TRILLIUM_".
var settings = new ConfigurationBuilder().AddEnvironmentVariables("TRILLIUM_").AddCommandLine(args).Build();

using var certificate = settings["certificate"] is { Length: > 0 } file
    // Some systems only show a certificate that came with its key in one piece.
    ? X509CertificateLoader.LoadPkcs12(X509Certificate2.CreateFromPemFile(file, settings["key"]).Export(X509ContentType.Pkcs12), null)
    : null;
// What is said without a certificate can be read on the way, so it stays on this machine unless somebody wants it otherwise.
var listen = IPAddress.Parse(settings["listen"] ?? (certificate is null ? "127.0.0.1" : "0.0.0.0"));

var folder = Path.GetFullPath(settings["data"] ?? "cloud");
using var database = settings["postgres"] is { Length: > 0 } address ? new PostgresDatabase(address) : null;
var cloud = new CloudHost(
    (Database?)database ?? new SqliteDatabase(Path.Combine(folder, "cloud.db")),
    new() { Files = Path.Combine(folder, "files"), Neighbours = settings.GetValue("neighbours", 400) },
    log: Console.Error.WriteLine);
await using var server = new CloudServer(cloud, listen, settings.GetValue("port", 5200), certificate);
await server.Start();
Console.WriteLine(server.Address);
await server.Run();
