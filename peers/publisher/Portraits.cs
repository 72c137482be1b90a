/*
 * Gives each person id a picture painted from the id's hash, keeps it as a PNG in one folder and
 * serves it over HTTP. Make paints only when Has finds no file, so a picture stays as it was first
 * drawn. FriendsPlatform reads the mere presence of a file as proof that an account is bound, so
 * deleting one also unbinds its account.
 */
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using SkiaSharp;

namespace Peers.Publishing;

/// <summary>The pictures that people have on the platform. Nobody here has a camera, so everybody gets a flower of his own.</summary>
public sealed class Portraits(string folder)
{
    private const int Size = 128;

    private readonly string folder = Directory.CreateDirectory(folder).FullName;
    private readonly Lock painting = new();

    public static string AddressOf(string webAddress, string person) => $"{webAddress}portraits/{person}.png";

    public void Map(IEndpointRouteBuilder routes) =>
        routes.MapGet("/portraits/{person}.png", (string person) => Has(person) ? Results.File(PathOf(person), "image/png") : Results.NotFound());

    /// <summary>
    /// Only ASCII letters and digits pass, so an id from the route cannot bring separators or dots
    /// into the path.
    /// </summary>
    public bool Has(string person) => person.All(char.IsAsciiLetterOrDigit) && File.Exists(PathOf(person));

    /// <summary>Gives somebody a picture who has none yet.</summary>
    public void Make(string person)
    {
        lock (painting)
        {
            if (Has(person))
                return;

            // Has takes no lock, so the picture is written under another name and moved when
            // whole.
            File.WriteAllBytes(PathOf(person) + ".new", Paint(SHA256.HashData(Encoding.UTF8.GetBytes(person))));
            File.Move(PathOf(person) + ".new", PathOf(person));
        }
    }

    private static byte[] Paint(byte[] looks)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
        using var paint = new SKPaint { IsAntialias = true };
        SKCanvas canvas = surface.Canvas;
        (float hue, int petals) = (looks[0] * 360f / 256, 6 + looks[1] % 5);
        // The background lies 150 to 209 degrees from the petals' hue: bytes 64 and 70 give hue 90
        // and background 250.
        canvas.Clear(SKColor.FromHsl((hue + 150 + looks[2] % 60) % 360, 55, 82));
        canvas.Translate(Size / 2, Size / 2);

        paint.Color = SKColor.FromHsl(hue, 80, 66);
        for (int i = 0; i < petals; i++)
        {
            // Six petals are 20 wide from their middle, ten only 12.
            canvas.DrawOval(0, -34, 120f / petals, 22, paint);
            canvas.RotateDegrees(360f / petals);
        }

        paint.Color = new SKColor(0xff, 0xdc, 0x6a);
        canvas.DrawCircle(0, 0, 28, paint);
        paint.Color = new SKColor(0x5a, 0x35, 0x24);
        canvas.DrawOval(-10, -5, 3, 4.5f, paint);
        canvas.DrawOval(10, -5, 3, 4.5f, paint);
        (paint.IsStroke, paint.StrokeWidth, paint.StrokeCap) = (true, 3, SKStrokeCap.Round);
        // Angles run clockwise from the right, so 30 to 150 is the lower curve, a smile.
        canvas.DrawArc(new SKRect(-11, -6, 11, 14), 30, 120, useCenter: false, paint);

        using SKImage image = surface.Snapshot();
        using SKData file = image.Encode();
        return file.ToArray();
    }

    private string PathOf(string person) => Path.Combine(folder, person + ".png");
}
