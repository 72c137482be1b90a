using System.Text.Json.Serialization;
using Peers.Game.Rules;

namespace Peers.Game;

/// <summary>How the state of players and buildings is written. Numbers and states that have their usual value are left out.</summary>
[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault, IgnoreReadOnlyProperties = true)]
[JsonSerializable(typeof(Player))]
[JsonSerializable(typeof(Building))]
[JsonSerializable(typeof(Deeds))]
[JsonSerializable(typeof(Mailbox))]
[JsonSerializable(typeof(Stall))]
[JsonSerializable(typeof(Dragon))]
[JsonSerializable(typeof(Harbour))]
[JsonSerializable(typeof(Circle))]
internal sealed partial class FarmJson : JsonSerializerContext;
