/*
 * Turns the text of a sound source into SoundSource objects in one pass, where the meaning of a
 * line depends on its indent and on the lines before it. ReadLine decides: no indent begins a
 * sound, a line deeper than the open part holds notes, and anything else is a setting that closes
 * that part. The current sound, the tempo and the open part are kept from line to line, so the
 * order of lines matters. Starts and lengths are written in beats and leave here in seconds. What
 * cannot be read is thrown as a problem of its line.
 */
namespace Builder.Sounds;

/// <summary>Reads a file of sounds.</summary>
/// <remarks>
/// "sound NAME" begins a sound. Below it stand its settings, single tones ("tone INSTRUMENT START LENGTH PITCH …") and parts ("part INSTRUMENT …")
/// with lines of notes, each one step long: "C4", "C4+E4+G4" together, "." for silence, "-" to let the last one sound on; bars are for the eye.
/// </remarks>
internal sealed class SoundReader
{
    private readonly List<SoundSource> sounds = [];
    private SoundSource? sound;
    /// <summary>
    /// Seconds in a beat; at 1, the text counts in seconds until a "tempo" line comes.
    /// </summary>
    private float beat = 1;
    /// <summary>
    /// The part that deeper lines add their notes to, or null if none is open.
    /// </summary>
    private Part? part;

    public static List<SoundSource> Read(string text, string file)
    {
        var reader = new SoundReader();
        foreach (var line in SourceLine.ReadAll(text, file))
            reader.ReadLine(line);
        return reader.sounds;
    }

    /// <summary>The pitch of a note in hertz, or the number itself.</summary>
    public static float? Pitch(string text)
    {
        // Numbers come first, so "440" is taken as hertz and needs no letter.
        if (float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var hertz))
            return hertz;
        // The place of the letter in this string is its distance from C in half tones, with blanks
        // for the black keys: C is 0, E 4, F 5, A 9.
        var step = text.Length < 2 ? -1 : "C D EF G A B".IndexOf(text[0]);
        // A blank would be found in the string as well, so it is turned away by itself.
        if (step < 0 || text[0] == ' ' || !char.IsAsciiDigit(text[^1]))
            return null;
        // Between the letter and the octave stands at most one sign; 1000 marks anything else for
        // the test below. "Cb4" gives -1, which comes out as the pitch of B3.
        step += text[1..^1] switch { "" => 0, "#" => 1, "b" => -1, _ => 1000 };
        // Counted from A4 at 440 hertz: C4 lies nine half tones lower, 440 * 2^(-9/12) or about
        // 261.6, and A5 is 880.
        return step > 100 ? null : 440 * MathF.Pow(2, (step - 9) / 12f + text[^1] - '4');
    }

    private void ReadLine(SourceLine line)
    {
        if (line.Indent == 0)
        {
            if (!line.Take("sound"))
                throw line.Problem("a sound begins with \"sound\" and its name");
            // Names may have blanks in them.
            var name = line.Rest;
            if (name.Length == 0)
                throw line.Problem("the sound's name is missing");
            // SoundCompiler picks a sound by its name, so a name may stand for one sound alone.
            if (sounds.Exists(s => s.Name == name))
                throw line.Problem($"there is a sound \"{name}\" already");
            // Tempo and part of the sound before must not reach into this one, so both start
            // afresh with it.
            sounds.Add(sound = new SoundSource(name, line));
            (part, beat) = (null, 1);
            return;
        }
        if (sound is null)
            throw line.Problem("this belongs below a sound");
        // Tested before the settings, or the first note of the line would be taken for the name of
        // a setting.
        if (part is not null && line.Indent > part.Indent)
        {
            ReadNotes(line, sound, part);
            return;
        }
        // Closed before the setting is read, because that setting may itself open the next part.
        part = null;
        ReadSetting(line, sound);
        line.End();
    }

    private void ReadSetting(SourceLine line, SoundSource into)
    {
        var word = line.Word("a setting");
        switch (word)
        {
            case "volume":
                into.Volume = line.Value("the volume");
                break;
            case "room":
                into.Room = line.Value("the share of the room");
                break;
            case "rate":
                into.Rate = (int)line.Value("the rate");
                break;
            case "length":
                // Uses the tempo read so far: 8 below "tempo 120" is 8 * 0.5 = 4 seconds, and a
                // tempo further down no longer changes it.
                into.Length = line.Value("the length") * beat;
                break;
            case "tempo":
                beat = 60 / line.Value("beats a minute");
                break;
            case "loop":
                into.IsLoop = true;
                break;
            case "wide":
                into.IsWide = true;
                break;
            case "tone":
                ReadTone(line, into);
                break;
            case "part":
                // Kept in the field, so that the deeper lines that follow find it.
                part = new Part(line.Indent, FindInstrument(line));
                ReadPart(line, part);
                break;
            default:
                throw line.Problem($"\"{word}\" is no setting");
        }
    }

    private void ReadTone(SourceLine line, SoundSource into)
    {
        var instrument = FindInstrument(line);
        var (start, length) = (line.Value("the start"), line.Value("the length"));
        // Start and length are in beats, while the attack and fade read below stay in seconds
        // whatever the tempo.
        var note = new Note(instrument, start * beat, length * beat, ReadPitches(line));
        while (!line.IsAtEnd)
        {
            var word = line.Word("an option");
            note = word switch
            {
                "volume" => note with { Volume = line.Value("the volume") },
                "pan" => note with { Pan = line.Value("the side") },
                "attack" => note with { Attack = line.Value("the attack") },
                "fade" => note with { Fade = line.Value("the fade") },
                "low" => note with { Low = ReadPitches(line) },
                "high" => note with { High = ReadPitches(line) },
                "tremble" => note with { Tremble = (line.Value("the depth"), line.Value("the rate")) },
                _ => throw line.Problem($"\"{word}\" is no option of a tone"),
            };
        }
        into.Notes.Add(note);
    }

    private static void ReadPart(SourceLine line, Part part)
    {
        while (!line.IsAtEnd)
        {
            var word = line.Word("an option");
            switch (word)
            {
                case "step":
                    part.Step = line.Value("the step");
                    break;
                case "volume":
                    part.Volume = line.Value("the volume");
                    break;
                case "pan":
                    part.Pan = line.Value("the side");
                    break;
                case "low":
                    part.Low = ReadPitches(line);
                    break;
                default:
                    throw line.Problem($"\"{word}\" is no option of a part");
            }
        }
    }

    private void ReadNotes(SourceLine line, SoundSource into, Part from)
    {
        while (!line.IsAtEnd)
        {
            var word = line.Word("a note");
            if (word == "|")
                continue;
            // The count lives in the part, so a further line goes on where the last one ended.
            // With a step of 0.5 at tempo 120, the fifth word begins at 4 * 0.5 * 0.5 = 1 second.
            // Bars are skipped before this and take no time.
            var start = from.Steps++ * from.Step * beat;
            if (word == ".")
            {
                // After a silence there is nothing to hold, so a "-" that follows just lets
                // another step pass.
                from.Sounding = 0;
                continue;
            }
            if (word == "-")
            {
                // The notes of the last chord are the last ones in the list, since a tone, which
                // would add others, closes the part first. After "C4+E4 -" both are two steps
                // long.
                for (var i = into.Notes.Count - from.Sounding; i < into.Notes.Count; i++)
                    into.Notes[i] = into.Notes[i] with { Length = into.Notes[i].Length + from.Step * beat };
                continue;
            }
            // A quieter note stands in brackets.
            var isQuiet = word is ['(', .., ')'];
            // The brackets go round the whole chord, as in "(C4+E4)", and are taken off before it
            // is split.
            var chord = word.Trim('(', ')').Split('+');
            from.Sounding = chord.Length;
            foreach (var name in chord)
                into.Notes.Add(new Note(from.Instrument, start, from.Step * beat, new Glide(Pitch(name) ?? throw line.Problem($"\"{name}\" is no note")))
                {
                    Volume = from.Volume * (isQuiet ? 0.5f : 1),
                    Pan = from.Pan,
                    Low = from.Low,
                });
        }
    }

    private static Glide ReadPitches(SourceLine line)
    {
        var stations = new List<float>();
        // At least one pitch is needed, so the Glide is never without a station; "C4 to E4 to G4"
        // gives three.
        do
        {
            var word = line.Word("the pitch");
            stations.Add(Pitch(word) ?? throw line.Problem($"\"{word}\" is neither a note nor a number"));
        }
        while (line.Take("to"));
        return new Glide([.. stations]);
    }

    private static Instrument FindInstrument(SourceLine line)
    {
        var name = line.Word("the instrument");
        // Names must match to the letter; the problem lists the known ones to help whoever writes
        // the source.
        return Array.Find(Instrument.All, i => i.Name == name)
            ?? throw line.Problem($"there is no instrument \"{name}\"; there are {string.Join(", ", Instrument.All.Select(i => i.Name))}");
    }

    private sealed class Part(int indent, Instrument instrument)
    {
        public int Indent { get; } = indent;

        public Instrument Instrument { get; } = instrument;

        /// <summary>
        /// Beats from one word of the notes to the next.
        /// </summary>
        public float Step { get; set; } = 1;

        public float Volume { get; set; } = 1;

        public float Pan { get; set; }

        /// <summary>
        /// If it is not given, this is the default Glide, whose IsSet is false, and the notes stay
        /// unfiltered.
        /// </summary>
        public Glide Low { get; set; }

        /// <summary>
        /// Steps passed since the part began, silences and held notes included.
        /// </summary>
        public int Steps { get; set; }

        /// <summary>How many notes the last chord has, for those that sound on.</summary>
        public int Sounding { get; set; }
    }
}
