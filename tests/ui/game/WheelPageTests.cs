using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.TovanUIExtend.WheelConfig;

namespace Tovan.UI.Tests;

public sealed class WheelPageTests : FreshWorld
{
    private readonly Car _car = new();
    private readonly WheelConfigController _page;
    private readonly WheelConfigItem[] _rows;

    public WheelPageTests()
    {
        SceneObject canvas = new("Canvas", typeof(RectTransform), typeof(Canvas));
        SceneObject page = SceneObject.Instantiate(Assets.Load<Template>("interface/parts/WheelConfig")!.Root, canvas.Transform);
        _page = page.GetComponent<WheelConfigController>()!;
        _page.Init();
        _page.SetTargetCar(_car);
        _page.ShowTab(2);
        _rows = page.GetComponentsInChildren<WheelConfigItem>();
    }

    [Fact]
    public void All_wheels_follow_one_slider_and_each_axle_keeps_its_own_value()
    {
        _rows[0].slider!.Value = 1;
        _page.ShowTab(1);
        _rows[0].slider!.Value = 0.5f;
        FrameLoop.RunFrame(0.02);

        Assert.Equal(0.2f, _car["RimSize", false]);
        Assert.Equal(0, _car["RimSize", true], 0.0001);
        Assert.Equal(1, _car.Updates);

        _page.ShowTab(0);
        Assert.Equal(1, _rows[0].SliderValue);
    }

    [Fact]
    public void Two_handles_show_where_front_and_rear_differ()
    {
        _page.ShowTab(1);
        _rows[3].slider!.Value = 1;
        _page.ShowTab(2);
        Assert.True(_rows[3].fakeHandle1!.SceneObject.ActiveSelf && _rows[3].fakeHandle2!.SceneObject.ActiveSelf);
        Assert.False(_rows[3].slider!.Handle!.SceneObject.ActiveSelf);

        _rows[3].slider!.Value = 0.25f;
        Assert.True(_rows[3].slider!.Handle!.SceneObject.ActiveSelf);
        Assert.False(_rows[3].fakeHandle1!.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Another_car_on_the_open_page_shows_its_own_values()
    {
        Car other = new() { ["WheelWidth", true] = 0.2f, ["WheelWidth", false] = 0.2f };
        _page.SetTargetCar(other);
        Assert.Equal(1, _rows[1].SliderValue);
        Assert.True(_page.BtnDefault!.SceneObject.ActiveSelf);

        _page.BtnDefault.Click();
        Assert.True(other.IsDefault);
        Assert.False(_page.BtnDefault.SceneObject.ActiveSelf);
    }

    private sealed class Car : IWheelTuning
    {
        private readonly Dictionary<(string, bool), float> _values = [];

        public int Updates { get; private set; }

        public bool IsDefault => _values.Values.All(static value => Math.Abs(value) < 1e-6f);

        public float this[string setting, bool front]
        {
            get => _values.GetValueOrDefault((setting, front));
            set => _values[(setting, front)] = value;
        }

        public (float Min, float Max) LimitOf(string setting) => (-0.2f, 0.2f);

        public void ToDefault() => _values.Clear();

        public void UpdateCarWheelModify() => Updates++;
    }
}
