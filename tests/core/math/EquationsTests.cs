/*
 * Checks the equation and matrix methods of ArtTool, with small cases worked by hand and random
 * ones checked by putting the result back in. Input that has no answer or the wrong shape gives
 * null in most of the methods tested. Some methods overwrite the array they are given, and the
 * tests fix which result is left in it. Where rounding matters, a tolerance is given.
 */
using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

public class EquationsTests
{
    /// <summary>
    /// The fixed seed gives the same matrices on each run, so a failure can be repeated.
    /// </summary>
    private readonly Random _random = new(21);

    /// <summary>
    /// The order of the roots counts: the one with the minus before the square root comes first, so
    /// 1, -3, 2 gives 1, 2 and -1, 3, -2 gives 2, 1. A double root is listed once, a = 0 leaves a
    /// linear equation, and null means no real root.
    /// </summary>
    [Theory]
    [InlineData(1, -3, 2, new[] { 1.0, 2 })]
    [InlineData(-1, 3, -2, new[] { 2.0, 1 })]
    [InlineData(0, 2, -4, new[] { 2.0 })]
    [InlineData(1, -2, 1, new[] { 1.0 })]
    [InlineData(1, 0, 1, null)]
    [InlineData(0, 0, 1, null)]
    public void Quadratic_equations_give_their_real_roots(double a, double b, double c, double[]? roots) =>
        Assert.Equal(roots, ArtTool.QuadraticEquationWithOneUnknown(a, b, c));

    /// <summary>
    /// Roots are not listed by multiplicity: the triple root 1 appears twice, while the double root
    /// in the fourth row appears once, after the simple root 2. With a = 0 the quadratic answer is
    /// expected.
    /// </summary>
    [Theory]
    [InlineData(1, -6, 11, -6, new[] { 3.0, 1, 2 })]
    [InlineData(1, 0, 0, -8, new[] { 2.0 })]
    [InlineData(1, -3, 3, -1, new[] { 1.0, 1 })]
    [InlineData(2, -8, 10, -4, new[] { 2.0, 1 })]   // 2 (x - 1)² (x - 2)
    [InlineData(0, 1, -3, 2, new[] { 1.0, 2 })]
    public void Cubic_equations_give_their_real_roots(double a, double b, double c, double d, double[] roots) =>
        Assert.Equal(roots, ArtTool.CubicEquationWithOneVariable(a, b, c, d)!, (x, y) => Math.Abs(x - y) < 1e-6);

    [Fact]
    public void Two_equations_with_two_unknowns()
    {
        // The arguments are two lines in the form ax + by + c = 0, here x + y - 3 = 0 and x - y -
        // 1 = 0.
        Assert.Equal(new Vector2(2, 1), ArtTool.BinaryFirstOrderSystem(1, 1, -3, 1, -1, -1));
        // The determinant is only 0.00005, which already counts as parallel.
        Assert.Null(ArtTool.BinaryFirstOrderSystem(1, 1, -3, 1, 1.00005f, -1));
    }

    [Fact]
    public void A_system_is_solved_and_its_coefficients_are_left_reduced()
    {
        double[,] small = { { 2, 0 }, { 0, 4 } };
        Assert.Equal([3.0, 0.25], ArtTool.RegressionAnalysis(small, [6, 1])!);
        Assert.Equal(new double[,] { { 1, 0 }, { 0, 1 } }, small);

        for (int size = 2; size < 7; size++)
        {
            double[,] matrix = RandomMatrix(size, size);
            double[] wanted = [.. Enumerable.Range(0, size).Select(_ => _random.NextDouble() * 10)];
            // Has to be computed before the call, which overwrites the matrix. Each constant is a
            // row times the wanted solution, so the solver must give wanted back.
            double[] constants = [.. Enumerable.Range(0, size).Select(row => Enumerable.Range(0, size).Sum(column => matrix[row, column] * wanted[column]))];
            Assert.Equal(wanted, ArtTool.RegressionAnalysis(matrix, constants)!, (x, y) => Math.Abs(x - y) < 1e-5);
        }

        // The left sides are multiples of each other but 5 is not twice 1, so no solution exists.
        // The next two fail on shape: a matrix that is not square, and three constants for two
        // rows.
        Assert.Null(ArtTool.RegressionAnalysis(new double[,] { { 1, 2 }, { 2, 4 } }, [1, 5]));
        Assert.Null(ArtTool.RegressionAnalysis(new double[2, 3], [1, 5]));
        Assert.Null(ArtTool.RegressionAnalysis(new double[2, 2], [1, 5, 6]));
    }

    [Fact]
    public void Rank_counts_independent_rows_and_leaves_them_on_top()
    {
        double[,] tall = { { 1, 2 }, { 2, 4 }, { 3, 6 } };
        Assert.Equal(1, ArtTool.Rank(tall));
        // Rank works in the array it is given: rows 2 and 3 are multiples of the first and end as
        // zeros.
        Assert.Equal(new double[,] { { 1, 2 }, { 0, 0 }, { 0, 0 } }, tall);
        Assert.Equal(2, ArtTool.Rank(new double[,] { { 0, 0, 2 }, { 0, 0, 0 }, { 0, 3, 1 } }));
        // Taking a ninth of the first row from the second leaves about -1.1 million in the middle
        // column, so the rows are independent despite the rounding in 1e7 / 3.
        Assert.Equal(2, ArtTool.Rank(new double[,] { { 3e7, 1e7 + 0.1, 7 }, { 1e7 / 3, 5, 0.1 } }));
        Assert.Equal(0, ArtTool.Rank(new double[2, 2]));
    }

    [Fact]
    public void Rows_are_sorted_by_their_first_entry()
    {
        double[,] matrix = { { 0, 0, 5 }, { 0, 4, 1 }, { 0, 0, 0 }, { 2, 0, 0 }, { 0, 3, 0 } };
        ArtTool.FirstNoZeroDown(matrix);
        int[] firsts = [.. Enumerable.Range(0, 5).Select(row => Array.FindIndex(ArtTool.GetMatrixRow(matrix, row)!, static x => x != 0))];
        // The rows start at columns 2, 1, none, 0 and 1. After sorting, the row of zeros, for
        // which FindIndex gives -1, is last.
        Assert.Equal([0, 1, 1, 2, -1], firsts);
    }

    [Fact]
    public void An_inverse_undoes_its_matrix()
    {
        Assert.Equal(new double[,] { { 0.5, 0 }, { 0, 0.25 } }, ArtTool.InverseSqureMatrix(new double[,] { { 2, 0 }, { 0, 4 } }));
        Assert.Null(ArtTool.InverseSqureMatrix(new double[,] { { 1, 2 }, { 2, 4 } }));
        for (int size = 1; size < 7; size++)
        {
            double[,] matrix = RandomMatrix(size, size);
            // The inverse is computed before the product, so the product is right only if the
            // inverse left matrix unchanged.
            double[,] product = ArtTool.MatrixMul(matrix, ArtTool.InverseSqureMatrix(matrix))!;
            for (int i = 0; i < size * size; i++)
            {
                Assert.Equal(i / size == i % size ? 1 : 0, product[i / size, i % size], 1e-5);
            }
        }
    }

    [Fact]
    public void Determinants_agree_with_another_way_to_get_them()
    {
        Assert.Equal(24, ArtTool.Determinant(new double[,] { { 2, 0, 0 }, { 0, 3, 0 }, { 0, 0, 4 } }));
        // A result this close to a whole number is expected as exactly 1.
        Assert.Equal(1, ArtTool.Determinant(new double[,] { { 1.00000005, 0, 0 }, { 0, 1, 0 }, { 0, 0, 1 } }));
        Assert.Null(ArtTool.Determinant(new double[2, 3]));
        double[,] m = RandomMatrix(4, 4);
        Matrix4x4 same = default;
        for (int i = 0; i < 16; i++)
        {
            same[i / 4, i % 4] = (float)m[i / 4, i % 4];
        }

        // Matrix4x4 calculates in float, hence the wide tolerance.
        Assert.Equal(same.GetDeterminant(), ArtTool.Determinant(m)!.Value, 0.01);
    }

    [Fact]
    public void The_basis_holds_what_the_equations_turn_into_nothing()
    {
        // The third row is the sum of the first two, so the rank is 2 and four unknowns leave two
        // basis vectors, one per row of the result.
        double[,] matrix = { { 1, 2, 0, 3 }, { 0, 0, 1, 4 }, { 1, 2, 1, 7 } };
        double[,] basis = ArtTool.BasicSolutionSystemOfHomogeneousLinearSquareDegree(matrix)!;
        Assert.Equal(2, basis.GetLength(0));
        double[,]? turned = basis;
        // An array cannot change its shape, so turned gets a new 4 by 2 array, and basis still
        // names the 2 by 4 one.
        ArtTool.TransposeMatrix(ref turned);
        Assert.Equal(new double[3, 2], ArtTool.MatrixMul(matrix, turned));
        Assert.Equal(2, ArtTool.Rank(basis));
        // Only zero solves this system, and the answer is a single row of zeros rather than null.
        Assert.Equal(new double[1, 2], ArtTool.BasicSolutionSystemOfHomogeneousLinearSquareDegree(new double[,] { { 1, 0 }, { 0, 2 } }));
    }

    [Fact]
    public void Sums_products_and_turned_matrices_keep_their_shapes()
    {
        double[,] square = { { 1, 2 }, { 3, 4 } };
        double[,] wide = { { 1, 2, 3 }, { 4, 5, 6 } };
        Assert.Equal(new double[,] { { 9, 12, 15 }, { 19, 26, 33 } }, ArtTool.MatrixMul(square, wide));
        // Three columns do not meet two rows, so there is no product.
        Assert.Null(ArtTool.MatrixMul(wide, square));
        Assert.Equal(new double[,] { { 2, 4 }, { 6, 8 } }, ArtTool.MatrixAdd(square, square));
        Assert.Equal(new double[2, 2], ArtTool.MatrixSub(square, square));
        Assert.Equal(ArtTool.MatrixMul(2, square), ArtTool.MatrixMul(square, 2));
        Assert.Null(ArtTool.MatrixAdd(square, wide));
        Assert.Equal([1.0, 4], ArtTool.SqureMatrixDiagonalVector(square)!);

        ArtTool.TransposeSquareMatrix(square);
        Assert.Equal(new double[,] { { 1, 3 }, { 2, 4 } }, square);
        double[,] before = (double[,])wide.Clone();
        // Not square, so it is left as it was, without an exception.
        ArtTool.TransposeSquareMatrix(wide);
        Assert.Equal(before, wide);
    }

    private double[,] RandomMatrix(int rows, int columns)
    {
        double[,] matrix = new double[rows, columns];
        for (int i = 0; i < matrix.Length; i++)
        {
            // Entries lie from -5 up to but not including 5. The running index becomes row and
            // column: in a 2 by 3 matrix, i = 4 is row 1, column 1.
            matrix[i / columns, i % columns] = _random.NextDouble() * 10 - 5;
        }

        return matrix;
    }
}
