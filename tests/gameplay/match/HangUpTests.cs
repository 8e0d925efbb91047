using Vantorra.Logic.GamePlay;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

public sealed class HangUpTests : FreshWorld
{
    private int _times;

    [Fact]
    public void Whoever_has_left_his_chair_is_sent_out_once_from_each_drive()
    {
        HangUpDetector.OnHangUpTriggered += Count;
        for (int drive = 1; drive <= 2; drive++)
        {
            HangUpDetector.MaxHangUpTime = 60;
            HangUpDetector.Initialized = true;
            HangUpDetector.Check(50);
            Assert.Equal(drive - 1, _times);
            HangUpDetector.Check(50);
            HangUpDetector.Check(50);
            Assert.Equal(drive, _times);
            HangUpDetector.Initialized = false;
            HangUpDetector.MaxHangUpTime = HangUpDetector.DefaultMaxHangUpTime;
        }
    }

    public override void Dispose()
    {
        HangUpDetector.OnHangUpTriggered -= Count;
        HangUpDetector.Initialized = false;
        HangUpDetector.MaxHangUpTime = 0;
        base.Dispose();
    }

    private void Count() => _times++;
}
