using System.Net;
using System.Net.Mail;

namespace Ostrel.Tools;

/// <summary>Sends measurements from test machines by mail, from an account to itself.</summary>
/// <param name="Host">The mail server.</param>
/// <param name="Address">The account.</param>
/// <param name="Password">Of the account; never shown.</param>
public sealed record Mail(string Host, string Address, string Password)
{
    private const int Port = 587;

    private static readonly BaseLog Log = Logging.Get("default");

    /// <summary>As this machine's environment says; null when it lacks one of them.</summary>
    public static Mail? FromEnvironment() =>
        (Read("HOST"), Read("ADDRESS"), Read("PASSWORD")) is ({ Length: > 0 } host, { Length: > 0 } address, { Length: > 0 } password) ? new Mail(host, address, password) : null;

    /// <summary>Over a secured line only. False when it could not be sent; the log says why.</summary>
    public async Task<bool> Send(string mailBody, string subject = "Benchmark email")
    {
        try
        {
            using var message = new MailMessage(Address, Address, subject, mailBody);
            using var client = new SmtpClient(Host, Port) { EnableSsl = true, Credentials = new NetworkCredential(Address, Password) };
            await client.SendMailAsync(message).ConfigureAwait(false);
            return true;
        }
        catch (Exception error) when (error is SmtpException or FormatException or IOException or InvalidOperationException)
        {
            Log.Warning($"A mail could not be sent: {error.Message}");
            return false;
        }
    }

    public override string ToString() => $"{Address} at {Host}";

    private static string? Read(string what) => Environment.GetEnvironmentVariable($"OSTREL_MAIL_{what}");
}
