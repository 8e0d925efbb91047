/*
 * Feeds small JSON texts to the generated tables and checks what they keep and how they complain.
 * A table reads all its rows in its constructor, so a mistake surfaces there as a DataFormatError
 * whose message names file, row and field. The remaining tests compare fixed type ids and the
 * frame that belongs to a car's level.
 */
using System.Text.Json;
using cfg;

namespace Tovan.Vantorra.Config.Tests;

public sealed class TableTests
{
    /// <summary>
    /// Rows count from 1 but list entries from 0, so tipTxtKeys[1] is the second text. The key in
    /// brackets is shown even when it is itself the mistake, and left out when the row is no
    /// object. A key used twice names both rows.
    /// </summary>
    [Theory]
    [InlineData("""[{ "groupId": 1, "tipTxtKeys": [] }, { "groupId": 7, "tipTxtKeys": ["a", 5] }]""", "loadingtipgroups.json, row 2 (groupId 7): \"tipTxtKeys[1]\" must be a text, but is 5.")]
    [InlineData("""[{ "groupId": "7", "tipTxtKeys": [] }]""", "loadingtipgroups.json, row 1 (groupId 7): \"groupId\" must be a whole number, but is the text \"7\".")]
    [InlineData("""[{ "groupId": 1.5, "tipTxtKeys": [] }]""", "loadingtipgroups.json, row 1 (groupId 1.5): \"groupId\" must be a whole number, but is 1.5.")]
    [InlineData("""[{ "groupId": 7 }]""", "loadingtipgroups.json, row 1 (groupId 7): \"tipTxtKeys\" is missing.")]
    [InlineData("""[{ "groupId": 7, "tipTxtKeys": null }]""", "loadingtipgroups.json, row 1 (groupId 7): \"tipTxtKeys\" must be a list, but is null.")]
    [InlineData("""[{ "groupId": 7, "tipTxtKeys": [] }, 5]""", "loadingtipgroups.json, row 2: it must be an object with fields, but is 5.")]
    [InlineData("""[{ "groupId": 7, "tipTxtKeys": [] }, { "groupId": 8, "tipTxtKeys": [] }, { "groupId": 7, "tipTxtKeys": [] }]""", "loadingtipgroups.json, row 3: \"groupId\" is 7, as in row 1 already.")]
    [InlineData("{}", "loadingtipgroups.json must be a list of rows.")]
    public void One_sentence_names_file_row_and_field_of_a_mistake(string json, string sentence) =>
        Assert.Equal(sentence, Assert.Throws<DataFormatError>(() => new LoadingTipGroups(JsonElement.Parse(json))).Message);

    [Fact]
    public void A_mistake_inside_a_record_of_a_row_is_named_too()
    {
        // Only mod_major_type is wrong, so the message must name the outer row by its mod_id and
        // the inner record by its field.
        string json = """[{ "mod_id": 1, "mod_info": { "mod_name": "x", "mod_major_type": true }, "Refit_MaxSteerAngle": 1, "Refit_ArcadeMode": 0 }]""";
        Assert.Equal(
            "car_equipment_steering.json, row 1 (mod_id 1): in \"mod_info\", \"mod_major_type\" must be a whole number, but is true.",
            Assert.Throws<DataFormatError>(() => new CarEquipmentSteerings(JsonElement.Parse(json))).Message);
    }

    [Fact]
    public void Rows_keep_the_order_of_the_file_and_are_found_by_key()
    {
        // The field "remark" is unknown to the table and must be passed over without an error.
        LoadingTipGroups table = new(JsonElement.Parse("""[{ "groupId": 3, "tipTxtKeys": ["a", "b"], "remark": 1 }, { "groupId": 1, "tipTxtKeys": [] }]"""));
        Assert.Equal([3, 1], table.DataList.Select(static row => row.GroupId));
        Assert.Same(table.DataList[0], table[3]);
        Assert.Equal("{ groupId:3,tipTxtKeys:[a,b],}", table.Get(3).ToString());
        // A missing key gives null here, while the indexer throws.
        Assert.Null(table.GetOrDefault(2));
        Assert.Throws<KeyNotFoundException>(() => table[2]);
    }

    [Fact]
    public void Numbers_that_an_enum_does_not_name_are_kept()
    {
        GameTipsConfigs tips = new(JsonElement.Parse("""[{ "tipId": 1, "prefabPath": "", "soundClips": "", "content": "", "lifeTime": 5, "level": 0, "posType": 1, "triggerId": 40 }]"""));
        // The row is found under its triggerId, 40, and not under its tipId, 1. The cast makes a
        // key for which the enum need not have a name.
        Assert.Equal(5, tips[(GameTipType)40].LifeTime);
    }

    /// <summary>
    /// Attributes take only constants, so each __ID__ has to stay a const. A changed id fails
    /// against the number written beside it.
    /// </summary>
    [Theory]
    [InlineData(N2OConfig.__ID__, 1116032589)]
    [InlineData(GuideBehaviorInfo.__ID__, 603014940)]
    [InlineData(ItemConfig.__ID__, -764023723)]
    [InlineData(CarEquipmentInfo.__ID__, 1364497416)]
    [InlineData(cfg.NeutralConfig.__ID__, -1621095479)]
    public void Type_ids_follow_from_the_names(int id, int expected) => Assert.Equal(expected, id);

    /// <summary>
    /// The cases sit at the edges of the steps: 3 and 4 part frames 1 and 2, 6 and 7 part 2 and 3.
    /// Levels outside, such as -1 and 11, fall back to frame 1.
    /// </summary>
    [Theory]
    [InlineData(-1, 1)]
    [InlineData(3, 1)]
    [InlineData(4, 2)]
    [InlineData(6, 2)]
    [InlineData(7, 3)]
    [InlineData(10, 4)]
    [InlineData(11, 1)]
    public void The_level_of_a_car_picks_its_frame(int level, int quality) => Assert.Equal(quality, ((Extends.CarLevel)level).Quality);
}
