using System.Net.Http.Headers;

namespace Stage;

/// <summary>A request for something at a web address (http, https) or in a file ("file:///…"). It ends on the main thread.</summary>
public sealed class WebRequest : IWaitable, IDisposable
{
    private static readonly HttpClient client = new(OutsideProxy.NewHandler()) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly CancellationTokenSource cancel = new();
    private readonly float patience;
    private Action<WebRequest>? waiting;
    private string? text;
    private long loaded, expected;

    private WebRequest(string address, float patience) => (Address, this.patience) = (address, patience);

    /// <summary>What measures the patience of requests.</summary>
    internal static TimeProvider Timers { get; set; } = TimeProvider.System;

    public string Address { get; }

    public bool IsDone { get; private set; }

    private long MostBytes { get; init; } = long.MaxValue;

    private bool IsPatienceRenewed { get; init; } = true;

    private bool TakesAnyStatus { get; init; }

    /// <summary>From 0 to 1; stays 0 while the size is unknown.</summary>
    public float Progress => IsDone ? 1 : expected > 0 ? Math.Min(1, (float)Interlocked.Read(ref loaded) / expected) : 0;

    /// <summary>What went wrong, for a log or a player; null when all went well.</summary>
    public string? Error { get; private set; }

    /// <summary>Whether it failed because nothing came for too long.</summary>
    public bool HasTimedOut { get; private set; }

    /// <summary>The answer's number, as 200 or 404; 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>The answer; empty after a failure.</summary>
    public byte[] Bytes { get; private set; } = [];

    /// <summary>The answer read as UTF-8.</summary>
    public string Text => text ??= new TextAsset("", Bytes).Text;

    /// <param name="patience">Seconds without a single byte after which the request fails.</param>
    /// <param name="mostBytes">The length of the answer beyond which it fails, too.</param>
    public static WebRequest Get(string address, float patience = 30, IEnumerable<(string Name, string Value)>? headers = null, int mostBytes = int.MaxValue) =>
        Start(new WebRequest(address, patience) { MostBytes = mostBytes }, headers, null);

    /// <summary>Gets something from a server that nobody vouches for: the request fails when the answer is larger or takes longer.</summary>
    public static WebRequest GetBounded(string address, int mostBytes, float mostSeconds)
    {
        var request = new WebRequest(address, mostSeconds) { MostBytes = mostBytes, IsPatienceRenewed = false };
        return Start(request, [], null);
    }

    /// <param name="type">The body's media type, as "application/json".</param>
    public static WebRequest Post(string address, byte[] body, string type, float patience = 30, IEnumerable<(string Name, string Value)>? headers = null) =>
        Start(address, patience, headers, new ByteArrayContent(body) { Headers = { ContentType = MediaTypeHeaderValue.Parse(type) } });

    /// <summary>Posts the fields of a form. A service tells in its answer what it makes of them, so that is read whatever the status.</summary>
    public static WebRequest Post(string address, IEnumerable<KeyValuePair<string, string>> fields, float patience = 30) =>
        Start(new WebRequest(address, patience) { TakesAnyStatus = true }, [], new FormUrlEncodedContent(fields));

    /// <summary>Calls when it is done: within this call if it is done already. Never after <see cref="Dispose"/>.</summary>
    public WebRequest Then(Action<WebRequest> action)
    {
        if (IsDone)
            action(this);
        else
            waiting += action;
        return this;
    }

    /// <summary>Gives the request up, or its answer back.</summary>
    public void Dispose()
    {
        waiting = null;
        cancel.Cancel();
        Bytes = [];
    }

    private static WebRequest Start(string address, float patience, IEnumerable<(string Name, string Value)>? headers, HttpContent? body) =>
        Start(new WebRequest(address, patience), headers, body);

    private static WebRequest Start(WebRequest request, IEnumerable<(string Name, string Value)>? headers, HttpContent? body)
    {
        // The header list may belong to the caller, who goes on changing it.
        var fixedHeaders = headers?.ToArray() ?? [];
        Tasks.Start(() => request.Run(fixedHeaders, body));
        return request;
    }

    private async Task Run((string Name, string Value)[] headers, HttpContent? body)
    {
        var (bytes, error) = (Array.Empty<byte>(), (string?)null);
        try
        {
            bytes = Address.StartsWith("file://", StringComparison.OrdinalIgnoreCase) ? await ReadFile() : await Fetch(headers, body);
        }
        catch (OperationCanceledException)
        {
            HasTimedOut = !cancel.IsCancellationRequested;
            error = $"no answer for {patience} seconds";
        }
        catch (Exception e)
        {
            error = e.Message;
        }
        Tasks.Post(() => Finish(bytes, error));
    }

    private async Task<byte[]> ReadFile()
    {
        // Paths are put behind the prefix as they are: one slash or two may follow it, and nothing is escaped.
        var path = Address["file://".Length..].TrimStart('/');
        var bytes = await File.ReadAllBytesAsync(OperatingSystem.IsWindows() ? path : "/" + path, cancel.Token);
        loaded = expected = bytes.Length;
        return bytes;
    }

    private async Task<byte[]> Fetch((string Name, string Value)[] headers, HttpContent? body)
    {
        using var message = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, Address) { Content = body };
        foreach (var (name, value) in headers)
            message.Headers.TryAddWithoutValidation(name, value);

        using var patienceEnds = new CancellationTokenSource(TimeSpan.FromSeconds(patience), Timers);
        using var givingUp = cancel.Token.Register(patienceEnds.Cancel);
        using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, patienceEnds.Token);
        Status = (int)answer.StatusCode;
        if (!answer.IsSuccessStatusCode && !TakesAnyStatus)
            throw new HttpRequestException($"{Status} {answer.ReasonPhrase}");

        expected = answer.Content.Headers.ContentLength ?? 0;
        await using var stream = await answer.Content.ReadAsStreamAsync(patienceEnds.Token);
        var bytes = new MemoryStream((int)Math.Min(expected, Math.Min(MostBytes, 1 << 24)));
        var buffer = new byte[1 << 16];
        int count;
        while ((count = await stream.ReadAsync(buffer, patienceEnds.Token)) > 0)
        {
            if (Math.Max(expected, bytes.Length + count) > MostBytes)
                throw new HttpRequestException($"more than {MostBytes} bytes");
            bytes.Write(buffer, 0, count);
            Interlocked.Add(ref loaded, count);
            if (IsPatienceRenewed)
                patienceEnds.CancelAfter(TimeSpan.FromSeconds(patience));
        }
        return bytes.ToArray();
    }

    private void Finish(byte[] bytes, string? error)
    {
        if (cancel.IsCancellationRequested)
            (bytes, error) = ([], "given up");
        (Bytes, Error, IsDone) = (bytes, error, true);
        waiting?.Invoke(this);
        waiting = null;
    }
}
