/*
 * Checks the schema of the match state through its descriptors. Each message must have an enum of
 * the same name plus "RepIndex" that lists its fields with their numbers, and must carry a map of
 * change marks keyed by those numbers. If enum and fields drifted apart, a mark would point at the
 * wrong field.
 */
using Google.Protobuf.Reflection;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Protocol.Tests;

public class MatchStateSchemaTests
{
    /// <summary>
    /// The change marks themselves sit in this field; they are not state and have no enum entry.
    /// </summary>
    private const int DirtyFieldMapNumber = 100;

    private static readonly FileDescriptor Schema = VantorraV2GameReflection.Descriptor;

    [Fact]
    public void Whole_state_is_declared()
    {
        // Lower bounds, so added state passes and lost state fails.
        Assert.InRange(Schema.MessageTypes.Count, 55, int.MaxValue);
        Assert.InRange(Schema.MessageTypes.Sum(message => message.Fields.InFieldNumberOrder().Count(IsState)), 316, int.MaxValue);
    }

    [Fact]
    public void Every_message_carries_change_marks_and_names_its_field_numbers()
    {
        // The same order on both sides is what lets Zip below pair each message with its own enum.
        Assert.Equal(Schema.MessageTypes.Select(message => message.Name + "RepIndex"), Schema.EnumTypes.Select(e => e.Name));

        foreach (var (message, index) in Schema.MessageTypes.Zip(Schema.EnumTypes))
        {
            // Parsing no bytes gives an empty instance without knowing the class; its map must
            // exist and be empty.
            var marked = Assert.IsAssignableFrom<IDirtyMap>(message.Parser.ParseFrom([]));
            Assert.Empty(marked.DirtyFieldMap);

            // Builds the names the enum should hold, such as PrivatePlayerData_HP with the number
            // of field HP, ordered by field number after an Undefined entry at 0.
            var expected = message.Fields.InFieldNumberOrder().Where(IsState)
                .Select(field => ($"{message.Name}_{field.Name}", field.FieldNumber))
                .Prepend(($"{message.Name}_Undefined", 0));
            Assert.Equal(expected, index.Values.Select(value => (value.Name, value.Number)));
        }
    }

    private static bool IsState(FieldDescriptor field) => field.FieldNumber != DirtyFieldMapNumber;
}
