using Tovan.Core.Utils;
using Tovan.StateSync.Tests.Mirrors;
using VantorraV2;

namespace Tovan.StateSync.Tests;

/// <summary>Models follow their messages and tell of a change once.</summary>
public class ModelTests
{
    [Fact]
    public void A_model_tells_at_once_of_every_load_and_once_per_check_of_all_of_them()
    {
        PlayerModelData player = new();
        List<string> heard = [];
        player.AddUpdateImmediatelyEvent(_ => heard.Add("load"));
        player.AddUpdateEvent(_ => heard.Add("update"));
        player.Rank.RegisterEvent((old, now) => heard.Add($"rank {old}>{now}"));
        player.Watch(player.Rank);

        player.From(new Player { Rank = 4 });
        player.From(new Player { Rank = 2 });
        player.From(new CarInfo());
        player.From(null);
        Assert.True(player.Check());
        Assert.False(player.Check());

        Assert.Equal(["load", "load", "rank 4>2", "update"], heard);
    }

    [Theory]
    [InlineData("1,2", "2,1", "1,2")] // what both have keeps its place
    [InlineData("1", "1,1", "1")] // repeats are not counted
    [InlineData("5,5", "", "")]
    [InlineData("", "7,7,9", "7,7,9")] // an empty list takes everything
    [InlineData("1,2,3", "3,4", "3,4")]
    public void Lists_are_kept_in_step_as_sets(string held, string sent, string expected)
    {
        PlayerModelData player = new();
        player.From(With(held));
        player.From(With(sent));
        Assert.Equal(Numbers(expected), player.CarIds);
        Assert.Equal(Numbers(sent), player.BornCarIdList); // marked as refilled: order and repeats count
    }

    [Fact]
    public void A_handler_may_leave_while_it_is_called()
    {
        CarInfoModelData car = new();
        int calls = 0;
        Action<CarInfoModelData> once = null!;
        once = m =>
        {
            calls++;
            m.RemoveUpdateEvent(once);
        };
        car.AddUpdateEvent(once);
        car.AddUpdateEvent(once);
        car.AddUpdateEvent(_ => calls += 10);
        car.From(new CarInfo { Id = 3 });
        car.Check();
        car.From(new CarInfo { Id = 4 });
        car.Check();
        Assert.Equal(21, calls);
        Assert.Equal(4, car.GetDataID());
    }

    [Fact]
    public void Each_family_of_models_has_its_own_and_takes_ids_from_its_messages()
    {
        Rooms.SeatModelData seat = new();
        seat.From(new Room.PlayerInfo { Uid = 77, Id = 3 });
        Assert.Equal(3, seat.GetDataID());
        Rooms.CarInfoModelData car = new();
        car.From(new CarInfo { Id = 5, Level = 2 });
        Assert.Equal(5, car.Id.Value);
    }

    [Fact]
    public void A_list_announces_who_comes_then_who_goes_then_what_changed()
    {
        List<string> heard = [];
        CompareList<CarInfoModelData, CarInfo> cars = new();
        cars.Setup(static c => c.Id, c => heard.Add($"+{c.Id}"), c => heard.Add($"-{c.Id}"));
        cars.AddOnNewData(c =>
        {
            heard.Add($"new {c.Id}");
            c.AddUpdateEvent(m => heard.Add($"~{m.Id}"));
        });

        Assert.True(cars.SetDatas([new() { Id = 3 }, new() { Id = 1 }]));
        Assert.True(cars.Check());
        Assert.True(cars.SetDatas([new() { Id = 1 }, new() { Id = 2 }]));
        Assert.True(cars.Check());
        Assert.False(cars.SetDatas([]));
        Assert.True(cars.Check());
        Assert.False(cars.Check());

        Assert.Equal("new 3,new 1,+3,+1,new 2,+2,-3,~1,-1,-2", string.Join(",", heard));
    }

    [Fact]
    public void A_view_stays_when_the_thing_goes_that_had_its_number_before()
    {
        Views views = new();
        views.OnInit();
        views.SetCanSyncView(true);
        (CarInfoModelData old, CarInfoModelData now) = (new CarInfoModelData(), new CarInfoModelData());
        views.CreateViewByDataObject(0, old, 5);
        views.CreateViewByDataObject(0, now, 5);
        views.RemoveViewByDataObject(0, old, 5);
        Assert.Equal([true, false], views.Made.Select(static view => view.IsRemoved));
        views.RemoveViewByDataObject(0, now, 5);
        Assert.True(views.Made[1].IsRemoved);
    }

    [Theory]
    [InlineData("_12_125", 12, "_125")]
    [InlineData("_125_12", 12, "_125")]
    [InlineData("_125", 12, "_125")]
    public void Only_the_very_teammate_is_struck(string text, int uid, string left) => Assert.Equal(left, TeammateText.Without(text, uid));

    [Fact]
    public void While_one_leaves_a_list_nobody_else_is_missing_from_it()
    {
        BuffInfoModelData buff = new();
        buff.From(new BuffInfo { Params = { 1, 2, 3, 4 } });
        HashSet<int> missed = [];
        buff.Params.Changed += (_, _, _) => missed.UnionWith(new[] { 1, 2, 3, 4 }.Except(buff.Params));

        buff.From(new BuffInfo { Params = { 1, 3, 4 } });

        Assert.Equal([2], missed);
        Assert.Equal([1, 3, 4], buff.Params);
    }

    [Fact]
    public void Seeds_give_the_same_picks_everywhere()
    {
        FSeed seed = new(0);
        Assert.Equal(30, seed.FRandBetween(0, 100));
        Assert.Equal(2, seed.GetRandTimes());
        FSeed other = new(0);
        Assert.Equal(49297, other.FRand());
        other.ResetSeedAndRandTimes(0, 2);
        Assert.Equal(seed.FRand(), other.FRand());
        Assert.True(new FSeed(-100).FRand() < 0);
    }

    private static Player With(string numbers) => new() { CarIds = { Numbers(numbers) }, BornCarIdList = { Numbers(numbers) } };

    private static int[] Numbers(string text) => [.. text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    private sealed class Views : ViewManager
    {
        public List<BaseView<CarInfoModelData, CarInfo>> Made { get; } = [];

        protected override IBaseView CreateViewAndInitByType(int dataType, IBaseObject data)
        {
            BaseView<CarInfoModelData, CarInfo> view = new();
            view.OnInit((CarInfoModelData)data);
            Made.Add(view);
            return view;
        }
    }
}
