using System.Security.Cryptography;
using BrixEngine.Implement;
using BrixGame;
using Builder;
using Stage;
using Tests.Stage;

namespace Tests.Content;

[Collection("stage")]
public sealed class ContentBuilderTests : StageFixture
{
    private const string Square = """<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" pivot="0.5 0" border="4" scale="2"><rect width="40" height="20" fill="url(#sun)"/></svg>""";

    private readonly string folder = Directory.CreateTempSubdirectory("farm-content").FullName;
    private readonly string output;
    private readonly string oldPackaged = Folders.Packaged;

    public ContentBuilderTests()
    {
        output = Path.Combine(folder, "out");
        Write("shared/light.svg", """<svg xmlns="http://www.w3.org/2000/svg"><linearGradient id="sun"><stop stop-color="#ff0000"/></linearGradient></svg>""");
        Write("kit/panel.svg", Square);
        Write("kit/button.template", """{ "rect": "center 80 40", "SpriteRenderer": "panel.png" }""");
        Write("shop/UI-Shop.template", """{ "children": [{ "template": "button", "name": "buy" }] }""");
        Write("yard/yard.scene", """[{ "name": "well", "SpriteRenderer": "panel" }]""");
        Write("builtin/tex/mist.svg", Square);
        Write("loose/config/config.txt", "SERVERPORT=1");
    }

    [Fact]
    public void What_is_built_can_be_downloaded_and_played()
    {
        var result = Build();
        Assert.Empty(result.Errors);
        var server = Path.Combine(output, "server", ContentBuilder.ClientVersion, $"{result.Version}");
        var infos = new Dictionary<string, BrixBundleInfo>();
        var map = new BrixBundleMap();
        map.Read(File.ReadAllText(Path.Combine(server, "bundlemap.map.server.txt")), info => infos.Add(info.Name, info));

        Assert.Equal(["kit.bundle", "shop.bundle", "yard.bundle"], map.BundleMap.Keys);
        Assert.Equal(["UI-Shop"], infos["shop.bundle"].Assets);
        Assert.Equal(["kit.bundle"], infos["shop.bundle"].Dependencies);
        Assert.Equal((false, true), (infos["kit.bundle"].CanForceRelease, infos["yard.bundle"].CanForceRelease));
        foreach (var item in map.BundleMap.Values)
        {
            var bytes = File.ReadAllBytes(Path.Combine(server, item.FinalName));
            Assert.Equal((item.Size, item.MD5), (bytes.Length, Convert.ToHexStringLower(MD5.HashData(bytes))));
            Assert.NotNull(Loading.Wait(Bundle.Open(bytes, item.Name)));
        }

        var shop = ((Template)Loading.Wait(Assets.Load("UI-Shop"))!).Create();
        var panel = shop.Child("buy")!.Get<SpriteRenderer>()!.Sprite!;
        Assert.Equal((new(0.4f, 0.2f), new(0.5f, 0), new(8, 8, 8, 8)), (panel.Size, panel.Pivot, panel.Border));
        var pixel = panel.Texture.Pixels!.AsSpan((((int)panel.Area.MinY + 3) * panel.Texture.Width + (int)panel.Area.MinX + 3) * 4, 4);
        Assert.True(pixel is [> 240, < 15, < 15, 255], $"{pixel[0]} {pixel[1]} {pixel[2]} {pixel[3]}");
        Assert.NotNull(Loading.Wait(SceneLoader.Load("yard", SceneLoadMode.Single)));
        Assert.Equal("SERVERPORT=1", File.ReadAllText(Path.Combine(output, "packaged/config/config.txt")));
        Folders.Packaged = Path.Combine(output, "packaged");
        Assert.Equal(80, BuiltIn.Load<Texture>("tex/mist")!.Width);
        Assert.Null(BuiltIn.Load<Texture>("tex/rain"));
        Assert.Empty(Problems);
    }

    [Fact]
    public void Only_what_has_changed_is_built_again()
    {
        var first = Build();
        Assert.Equal(["builtin", "kit", "shop", "yard"], first.Built);
        Assert.Equal((0, first.Version), (Build().Built.Count, Build().Version));

        Write("kit/button.template", """{ "name": "ok", "rect": "center 90 40" }""");
        var second = Build();
        Assert.Equal(["kit", "shop"], second.Built);
        Assert.NotEqual(first.Version, second.Version);
        Assert.Single(Directory.GetDirectories(Path.Combine(output, "server", ContentBuilder.ClientVersion)));
    }

    [Fact]
    public void A_game_that_is_open_keeps_nobody_from_building()
    {
        Build();
        using var open = File.OpenRead(Path.Combine(output, "packaged", BuiltIn.FileName));

        Write("kit/button.template", """{ "name": "ok", "rect": "center 90 40" }""");
        Assert.Equal(["kit", "shop"], Build().Built);
    }

    [Fact]
    public void What_is_missing_or_cut_is_made_anew()
    {
        Build();
        string[] folders = [Path.Combine(output, "packaged"), Path.Combine(output, "server")];
        var whole = Files();
        foreach (var (file, bytes) in whole)
        {
            File.WriteAllBytes(file, bytes[..(bytes.Length / 2)]);
            Build();
            Assert.Equal(whole, Files());
        }

        foreach (var folder in folders)
        {
            Directory.Delete(folder, recursive: true);
            Build();
            Assert.Equal(whole, Files());
        }

        Dictionary<string, byte[]> Files() =>
            folders.SelectMany(static folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories)).ToDictionary(static file => file, File.ReadAllBytes);
    }

    [Theory]
    [InlineData("shop/a.template", "{\n\"Imagge\": {} }", "shop/a.template:2: there is no component \"Imagge\"")]
    [InlineData("shop/a.template", "{\n\"SpriteRenderer\": { \"Colour\": 1 } }", "shop/a.template:2: SpriteRenderer has no value \"Colour\"")]
    [InlineData("shop/a.template", "{\n\"SpriteRenderer\": \"lost.png\" }", "shop/a.template:2: there is no sprite \"lost.png\"")]
    [InlineData("shop/a.template", "{\n\"template\": \"lost\" }", "shop/a.template:2: there is no template \"lost\"")]
    [InlineData("shop/a.material", "{ \"shader\": \"Sprites/Default\",\n\"_MainTex\": \"panel.png\" }", "shop/a.material: \"panel.png\" lies in a sheet with others; move kit/panel.svg to a folder \"textures\" to have it whole")]
    [InlineData("shop/button.template", "{}", "shop/button.template:1: \"button\" could also mean kit/button.template")]
    [InlineData("shop/panel.png", "?", "shop/panel.png:1: \"panel.png\" could also mean kit/panel.svg")]
    [InlineData("shop/a.mat", "{ \"shader\": \"Sprites/Default\",\n\"_Colour\": \"#ffffff\" }", "shop/a.mat:2: the shader \"Sprites/Default\" has no \"_Colour\"")]
    [InlineData("land/Map.txt", "<map><layer width=\"2\" height=\"2\"><data encoding=\"csv\">\n1,1,\n1,1,\n</data></layer></map>", "land/Map.txt:3: this row should have 2 numbers")]
    [InlineData("land/Map.txt", "\uFEFF<map><layer width=\"2\" height=\"2\"><data encoding=\"csv\">\n1,,1,\n1,1\n</data></layer></map>", "land/Map.txt:2: this row should have 2 numbers")]
    [InlineData("land/Map.txt", "<map><layer width=\"2\" height=\"2\"><data encoding=\"csv\">\n1,1\n1,1\n</data></layer></map>", "land/Map.txt:2: this row should have 2 numbers")]
    [InlineData("shop/a.svg", "<svg>\n<b>", "shop/a.svg:2: ")]
    [InlineData("shop/a.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"9\" height=\"9\">\n<use href=\"#cow\"/></svg>", "shop/a.svg:2: there is no \"#cow\" here or in content/shared")]
    [InlineData("shop/a.figure", "icon 96 96\ngrwo panel 3 3", "shop/a.figure:2: \"grwo\" is no statement")]
    [InlineData("shop/a.figure", "put panel", "shop/a.figure:1: ")]
    [InlineData("shop/a.shader", "[shader A]\nblend = some", "shop/a.shader:")]
    [InlineData("shop/a.model", "bone\n", "shop/a.model:1: ")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [\n{ \"$type\": \"System.Object\" }] }", "shop/a.act:2: ListComponent cannot be a System.Object")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [{ \"$type\": \"BrixEngine.Implement.BrixActSound\",\n\"Volume\": 1 }] }", "shop/a.act:2: BrixActSound has no value \"Volume\"")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [\n{ \"$type\": \"BrixEngine.Implement.BrixActParaCurve\", \"EffectName\": \"lost\" }] }", "shop/a.act:2: there is no template \"lost\"")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [\n{ \"$type\": \"BrixEngine.Implement.BrixActSound\", \"SoundName\": \"button\" }] }", "shop/a.act:2: there is no soundclip \"button\"")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [\n{ \"$type\": \"BrixEngine.Implement.BrixActActorChangeShader\", \"ShaderName\": \"Lava\" }] }", "shop/a.act:2: there is no shader \"Lava\"")]
    [InlineData("shop/a.act", "{\n\"LiftTime\": \"long\" }", "shop/a.act:2: LiftTime cannot be \"long\"")]
    [InlineData("shop/a.act", "{ \"ListComponent\": [\n{ \"$type\": \"BrixEngine.Implement.BrixActSceneEffect\", \"Offset\": [0, 1, 0] }] }", "shop/a.act:2: Offset cannot be [0")]
    [InlineData("shop/a.act", "{\n\"LiftTime\": ", "shop/a.act:2: ")]
    [InlineData("shop/a.xml", "<states><s isstart=\"true\" isany=\"true\">\n<transition to=\"bed\"/></s></states>", "shop/a.xml:2: there is no state \"bed\" to go to")]
    [InlineData("shop/a.xml", "<states><s>\n<action actionname=\"Tessel.Actions.Wait\" timeEnd=\"soon\"/></s></states>", "shop/a.xml:2: timeEnd cannot be \"soon\"")]
    public void Faulty_content_is_refused_with_file_and_line(string file, string text, string error)
    {
        Write(file, text);
        Assert.StartsWith(error, Assert.Single(Build().Errors));
    }

    [Theory]
    [InlineData("yard/horn.sounds", "sound horn.wav\n  tone vuvuzela 0 1 C4", "yard/horn.sounds:2: there is no instrument \"vuvuzela\"")]
    [InlineData("yard/stall.template", "{ \"name\": ", "yard/stall.template:1: ")]
    public void A_fault_is_told_before_all_that_comes_of_it(string file, string text, string error)
    {
        Write(file, text);
        Write("farm/fair.act", """{ "ListComponent": [{ "$type": "BrixEngine.Implement.BrixActSound", "SoundName": "horn.wav" }] }""");
        Write("farm/fair.template", """{ "children": [{ "template": "stall" }] }""");

        Assert.Collection(Build().Errors, first => Assert.StartsWith(error, first), static second => Assert.StartsWith("farm/fair.", second), static third => Assert.StartsWith("farm/fair.", third));
    }

    [Fact]
    public void Tables_that_ask_for_a_missing_screen_are_refused()
    {
        WriteTables();
        Write("shop/UI-Goods.template", "{}");

        var errors = Build().Errors;

        Assert.Contains(errors, static error => error.StartsWith("game_conf/tables/ConfBuildingBasics.csv:", StringComparison.Ordinal) && error.EndsWith("ExtendedField1: there is no template \"UI-Orders\"", StringComparison.Ordinal));
        Assert.DoesNotContain(errors, static error => error.EndsWith("there is no template \"UI-Goods\"", StringComparison.Ordinal));
    }

    [Fact]
    public void A_comma_too_many_in_a_tables_header_is_told_before_the_rows_that_lack_one()
    {
        WriteTables();
        var items = Path.Combine("game_conf", "tables", "ConfItem.csv");
        Write(items, File.ReadAllText(Path.Combine(folder, "content", items)).Replace("id,sn,", "id,,sn,"));

        Assert.StartsWith("game_conf/tables/ConfItem.csv:1: : the table has no such column", Build().Errors.First());
    }

    [Fact]
    public void Scripts_run_only_as_they_were_signed()
    {
        var assembly = Path.Combine(AppContext.BaseDirectory, "Farm.dll");
        var result = Build(assembly);
        var server = Path.Combine(output, "server", ContentBuilder.ClientVersion, $"{result.Version}");
        Loading.Wait(Bundle.Open(Directory.GetFiles(server, "scripts-*.bundle").Single()));
        var bytes = ((TextAsset)Loading.Wait(Assets.Load("Farm.dll.bytes"))!).Bytes;
        var key = File.ReadAllText(Path.Combine(output, "packaged/config/scripts.key"));

        Assert.Equal(File.ReadAllBytes(assembly), SignedAssembly.Open(bytes, key));
        bytes[0]++;
        Assert.Throws<CryptographicException>(() => SignedAssembly.Open(bytes, key));
        Assert.Throws<CryptographicException>(() => SignedAssembly.Open([1, 2], key));
    }

    [Fact]
    public void A_build_that_cannot_be_written_leaves_the_key_that_fits_the_last_scripts()
    {
        var assembly = Path.Combine(AppContext.BaseDirectory, "Farm.dll");
        var (key, bundles) = (Path.Combine(output, "packaged/config/scripts.key"), Path.Combine(output, "bundles"));
        Build(assembly);
        var first = File.ReadAllText(key);

        File.Delete(SigningKey);
        Write("kit/button.template", """{ "name": "ok", "rect": "center 90 40" }""");
        Directory.Delete(bundles, recursive: true);
        File.WriteAllText(bundles, "in the way");
        Assert.Throws<IOException>(() => Build(assembly));
        Assert.Equal(first, File.ReadAllText(key));

        File.Delete(bundles);
        Assert.Empty(Build(assembly).Errors);
        Assert.NotEqual(first, File.ReadAllText(key));
    }

    [Fact]
    public void An_empty_signing_key_is_made_anew_and_a_damaged_one_is_named()
    {
        var assembly = Path.Combine(AppContext.BaseDirectory, "Farm.dll");
        File.WriteAllText(SigningKey, "");
        Assert.Empty(Build(assembly).Errors);

        File.WriteAllText(SigningKey, "-----BEGIN PRIVATE KEY-----\nMIIE");
        Assert.Contains(SigningKey, Assert.Throws<IOException>(() => Build(assembly)).Message);
    }

    [Fact]
    public void Scripts_that_break_a_rule_are_not_signed()
    {
        var assembly = Path.Combine(folder, "Farm.dll");
        File.WriteAllBytes(assembly, Scripts.FixtureScripts.Compile("class Cow : AbstractModule;"));

        Assert.StartsWith("scripts: Cow: derives from AbstractModule", Assert.Single(Build(assembly).Errors));
        Assert.False(Directory.Exists(Path.Combine(output, "server")));
    }

    public override void Dispose()
    {
        base.Dispose();
        Folders.Packaged = oldPackaged;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_photograph_is_a_sprite_like_a_drawing_and_a_broken_one_is_named()
    {
        var content = Path.Combine(folder, "content");
        File.WriteAllBytes(Path.Combine(content, "kit", "photo.png"), Builder.Sprites.ContactSheet.Make(content, "kit"));
        Write("shop/UI-Shop.template", """{ "SpriteRenderer": "photo.png" }""");
        Assert.Empty(Build().Errors);

        Write("kit/photo.png", "no picture");
        Assert.Contains(Build().Errors, static error => error.StartsWith("kit/photo.png", StringComparison.Ordinal));
    }

    private string SigningKey => Path.Combine(folder, "key.pem");

    private BuildResult Build(string? scripts = null) =>
        ContentBuilder.Build(new BuildOptions(Path.Combine(folder, "content"), output) { ScriptAssembly = scripts, SigningKey = SigningKey });

    private void WriteTables()
    {
        foreach (var file in Directory.GetFiles(Tables.GameData.Folder, "*.csv", SearchOption.AllDirectories))
            Write(Path.Combine("game_conf", Path.GetRelativePath(Tables.GameData.Folder, file)), File.ReadAllText(file));
    }

    private void Write(string file, string text)
    {
        var path = Path.Combine(folder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
