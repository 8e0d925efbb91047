using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>The throttle pressed as the wheels touch down.</summary>
public class LandingNitroTests : CarWorld
{
    [Theory]
    [InlineData("press 0.15 before, S", true)]
    [InlineData("press 0.15 before, A", true)]
    [InlineData("press 0.15 before, B", false)]
    [InlineData("press 0.25 before, S", false)]
    [InlineData("press 0.25 after, S", true)]
    [InlineData("press 0.4 after, S", false)]
    [InlineData("press 0.15 before, no grade", false)]
    public void Only_a_good_landing_with_a_timely_press_pays(string what, bool pays)
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        N2AcceFallGround nitro = car.GetComponent<N2AcceFallGround>()!;
        EvaluateSystem evaluate = car.GetComponent<EvaluateSystem>()!;
        List<int> grades = [];
        nitro.StartAcceGrade += grades.Add;
        float press = float.Parse(what.Split(' ')[1]);
        bool isBefore = what.Contains("before", StringComparison.Ordinal);

        evaluate.StartFly!();
        Run(1 - press);
        if (isBefore)
        {
            nitro.AcceDown(true);
        }

        Run(press);
        evaluate.FallGround!();
        Action? grade = what[^1] switch { 'S' => evaluate.FallGround_S, 'A' => evaluate.FallGround_A, 'B' => evaluate.FallGround_B, _ => null };
        grade?.Invoke();
        if (!isBefore)
        {
            Run(press);
            nitro.AcceDown(true);
        }

        Run(0.15f);
        Assert.Equal(pays, nitro.IsOn);
        Assert.Equal(pays ? what[^1] == 'S' ? [0] : [1] : [], grades);
        Run(3);
        Assert.False(nitro.IsOn);
    }

    /// <summary>The wheels land straight, but the floor strikes with them: in the one car a step before, in the other a step after.</summary>
    [Theory]
    [InlineData("Car_01", 16, false)]
    [InlineData("Car_01", 20, false)]
    [InlineData("Car_03", 40, false)]
    [InlineData("Car_03", 9, true)]
    public void A_drop_that_breaks_the_springs_pays_nothing(string model, float height, bool pays)
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50), model: model);
        Run(0.2f);
        N2AcceFallGround nitro = car.GetComponent<N2AcceFallGround>()!;
        List<int> grades = [];
        nitro.StartAcceGrade += grades.Add;
        car.GetComponent<EvaluateSystem>()!.FallGround += () => nitro.AcceDown(true);
        car.RB.SetPose(new Vector3(0, height, 60), Quaternion.Identity);
        car.RB.Velocity = new Vector3(0, 0, 30);
        Run(4);
        Assert.Equal(pays ? [0] : [], grades);
    }
}
