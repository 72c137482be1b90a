/*
 * Spoils the answers of a web application by a fault chosen for each requested file name. Enter
 * puts Count outside Send, so an answer counts as running until its spoiled version is sent or the
 * client leaves. Send lets the rest of the pipeline write into memory, then changes the content,
 * its declared length or its pace on the way to the real body.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Tests.Serving;

/// <summary>Stands between a web server and its clients, and spoils the answers.</summary>
/// <param name="faultOf">Decides from the name behind the last "/" how a request is answered.</param>
internal sealed class TroubledWeb(Func<string, ContentFault> faultOf)
{
    private readonly Lock counting = new();
    private int running;

    /// <summary>The highest number of answers on their way at the same time.</summary>
    public int MostAtOnce { get; private set; }

    public void Enter(WebApplication web) => web.Use(Count).Use(Send);

    private async Task Count(HttpContext context, RequestDelegate answer)
    {
        lock (counting)
            MostAtOnce = Math.Max(MostAtOnce, ++running);

        try
        {
            await answer(context);
        }
        catch (OperationCanceledException)
        {
            // The client has gone.
        }
        finally
        {
            lock (counting)
                running--;
        }
    }

    private async Task Send(HttpContext context, RequestDelegate answer)
    {
        var fault = faultOf(Path.GetFileName(context.Request.Path.Value!));
        switch (fault)
        {
            case ContentFault.None:
                await answer(context);
                return;
            case ContentFault.NotFound:
                context.Response.StatusCode = StatusCodes.Status404NotFound;
                return;
        }

        // Nothing reaches the real body before the whole answer is known, so the length can still
        // be set.
        var wire = context.Response.Body;
        using var whole = new MemoryStream();
        context.Response.Body = whole;
        await answer(context);
        context.Response.Body = wire;

        var content = whole.ToArray();
        // An empty answer has nothing to spoil, and content[^1] below would fail on it.
        if (content.Length == 0)
            return;

        if (fault == ContentFault.Endless)
        {
            context.Response.ContentLength = null;
            // The loop has no end of its own: when the client leaves, the token throws, and Count
            // catches it.
            for (; ; await Task.Delay(1, context.RequestAborted))
                await wire.WriteAsync(content, context.RequestAborted);
        }

        if (fault == ContentFault.Altered)
            content[^1] ^= 1;

        // A Short answer declares what it sends: 100 bytes become a complete answer of 99, not a
        // broken transfer.
        var length = fault switch
        {
            ContentFault.Empty => 0,
            ContentFault.Short => content.Length - 1,
            _ => content.Length,
        };
        context.Response.ContentLength = length;
        // With 100 bytes declared, 50 are flushed and the client waits for the rest until it gives
        // up.
        if (fault == ContentFault.Stall)
        {
            await wire.WriteAsync(content.AsMemory(0, length / 2), context.RequestAborted);
            await wire.FlushAsync(context.RequestAborted);
            await Task.Delay(Timeout.Infinite, context.RequestAborted);
        }

        await wire.WriteAsync(content.AsMemory(0, length), context.RequestAborted);
    }
}
