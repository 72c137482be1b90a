/*
 * Checks how errors get into the log file, when that file is uploaded, and how much disk space it
 * may take. The fixture starts a GameClientLog on the player's temporary data folder; Fail writes
 * errors, and Say plays the host's answers to uploads and logins. Records move from the log to an
 * outbox file, which is kept until its upload is confirmed. The last tests use a LocalHost of
 * their own to check the receiving side.
 */
using BrixGame;
using Stage;

namespace Tests.Pages;

[Collection("stage")]
public sealed class ErrorLogTests : PagesFixture
{
    private readonly GameClientLog log = new();

    public ErrorLogTests()
    {
        log.Init();
        log.Start();
        (Sdk.Uid, Sdk.Token) = ("12345", "s3cret");
    }

    private static string LogFile => Path.Combine(Folders.Data, "error.log");

    private static string Key => $"clientlog/12345_log_{Time.Calendar.GetLocalNow():yyyy_M_d}";

    public override void Dispose()
    {
        // The log has to stop before the base class deletes the folder it writes to.
        log.Stop();
        Problems.Clear();
        base.Dispose();
    }

    [Fact]
    public void Errors_are_written_without_the_token_and_warnings_are_not()
    {
        Log.Warn("The hens are restless");
        Log.Error("Refused: s3cret");
        Log.Error("It broke\n   at Pen.Feed()");

        // The token becomes three asterisks, and a message with a stack trace is marked as an
        // exception. A blank line parts the records, and the warning leaves no trace.
        Assert.Matches(@"^\S+ \S+ \[Error\]Refused: \*\*\*\n\n\S+ \S+ \[Exception\]It broke\n   at Pen.Feed\(\)\n$", File.ReadAllText(LogFile));
        Assert.Equal([0xEF, 0xBB, 0xBF], File.ReadAllBytes(LogFile)[..3]);
    }

    [Fact]
    public void The_fifty_first_record_is_uploaded_and_kept_until_it_has_arrived()
    {
        Fail(50);
        Assert.Equal(0, Host.CountOf("UploadUserFile"));
        Fail(1);
        var upload = Host.Calls.Single(static call => call.Method == "UploadUserFile").Arguments;
        // The log is down to the three bytes of its UTF-8 mark, because the 51 records now lie in
        // the file handed to the host.
        Assert.Equal((Key, true, 3), (upload[1], upload[3], (int)new FileInfo(LogFile).Length));

        // Result 0 reports a failure, so the outbox must stay. The login then tries again and
        // takes the later error along: 51 and 1 make 52.
        Say($"upload_file::key={Key}$#result=0");
        Log.Error("Later");
        Say("login_result::result=1$#tokenId=s3cret$#userId=12345$#userName=");
        var outbox = (string)upload[2]!;
        Assert.Equal((2, 52), (Host.CountOf("UploadUserFile"), File.ReadLines(outbox).Count(static line => line.Contains("[Error]"))));

        Say($"upload_file::key={Key}$#result=1");
        Assert.False(File.Exists(outbox));
    }

    [Theory]
    [InlineData(10, 0)]
    [InlineData(120, 1)]
    public void A_login_uploads_a_log_that_has_lain_for_an_hour(int minutes, int uploads)
    {
        Fail(1);
        // The age of the log is taken from its last write time, so setting that back stands in for
        // waiting.
        File.SetLastWriteTimeUtc(LogFile, DateTime.UtcNow.AddMinutes(-minutes));

        Say("login_result::result=1$#tokenId=t$#userId=12345$#userName=");

        Assert.Equal(uploads, Host.CountOf("UploadUserFile"));
    }

    [Fact]
    public void Uploads_that_keep_failing_do_not_fill_the_disk()
    {
        for (var round = 0; round < 30; round++)
        {
            // Each round writes over 100,000 characters and has its upload refused, which comes to
            // more than three million in 30 rounds.
            Fail(51, new string('x', 2000));
            Say($"upload_file::key={Key}$#result=0");
        }

        // The lower bound shows that the limit was really reached; the upper one covers the log
        // and its outbox together.
        Assert.InRange(Directory.GetFiles(Folders.Data, "error.log*").Sum(static file => new FileInfo(file).Length), GameClientLog.MostBytes, 3 * GameClientLog.MostBytes);
    }

    [Fact]
    public void The_host_appends_to_what_it_has_and_answers_for_a_file_that_is_missing()
    {
        var (host, answers) = (new LocalHost(new Uri("http://127.0.0.1/")), new List<string>());
        Action<Dictionary<string, string>?> note = answer => answers.Add(answer!["result"]);
        BrixGame.SDKFunctions.Velmora.OnUploadUserFile += note;
        File.WriteAllText(LogFile, "moo");

        // The second call does not append, so it replaces the first "moo", and the third adds
        // another: "moomoo" rather than three. The missing file is answered with 0.
        foreach (var (file, append) in ((string, bool)[])[(LogFile, true), (LogFile, false), (LogFile, true), (LogFile + ".gone", true)])
            host.Call("UploadUserFile", "list", "../key", file, append);
        host.Call("DownloadUserFile", "list", "../key", LogFile);
        Frames();
        BrixGame.SDKFunctions.Velmora.OnUploadUserFile -= note;

        Assert.Equal(["1", "1", "1", "0"], answers);
        Assert.Equal("moomoo", File.ReadAllText(LogFile));
    }

    [Fact]
    public void Uploads_that_never_end_do_not_fill_the_disk_either()
    {
        var host = new LocalHost(new Uri("http://127.0.0.1/"));
        File.WriteAllBytes(LogFile, new byte[GameClientLog.MostBytes]);

        for (var round = 0; round < 10; round++)
            host.Call("UploadUserFile", "list", Key, LogFile, true);
        Frames();

        // Ten appended uploads under one key leave a single file, cut to 1,048,576 bytes.
        Assert.Equal(1 << 20, new FileInfo(Directory.GetFiles(Path.Combine(Folders.Data, "cloud")).Single()).Length);
    }

    private static void Fail(int times, string text = "Broken")
    {
        for (var i = 0; i < times; i++)
            Log.Error(text);
    }
}
