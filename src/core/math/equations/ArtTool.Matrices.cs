/*
 * Works on matrices held as double[,], with the row as first index: elimination, rank, linear
 * systems, inverse, determinant and plain arithmetic. The three MatrixElementaryTransformation
 * overloads are the row steps from which MatrixToFirstNoZero builds the reduced form, and rank,
 * solving and inversion read their answers from that form. Tests for zero are exact, so the steps
 * snap near values and set cleared entries to 0 outright. The reduction and Rank overwrite their
 * argument, while the arithmetic returns new arrays and answers null for missing or mismatched
 * input.
 */
namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>
    /// The coarse tolerance, used by default for finished results and after a row exchange. Scaling
    /// and adding rows use the finer one below.
    /// </summary>
    private const double SnapPrecision = 1e-07;
    private const double RowPrecision = 1e-09;

    /// <summary>Pulls what is almost 0, 1 or -1 onto it.</summary>
    public static void Check01(ref double value, double precision = SnapPrecision)
    {
        // The comparison is strict: 0.99999995 is 0.00000005 away from 1 and becomes 1, while
        // 0.9999998 stays as it is. NaN fails all three tests and passes through unchanged.
        value = Math.Abs(value) < precision ? 0
            : Math.Abs(value - 1) < precision ? 1
            : Math.Abs(value + 1) < precision ? -1
            : value;
    }

    public static void Check01(double[,]? matrix, double precision = SnapPrecision)
    {
        // With a null matrix the bound is null, the comparison is false and nothing happens.
        for (int row = 0; row < matrix?.GetLength(0); row++)
        {
            for (int column = 0; column < matrix.GetLength(1); column++)
            {
                Check01(ref matrix[row, column], precision);
            }
        }
    }

    /// <summary>Scales a row; a factor of 0 changes nothing.</summary>
    public static void MatrixElementaryTransformation(double[,] matrix, int index, double k, double precision = RowPrecision)
    {
        // The test for k sits in the loop condition because a factor of 0 would wipe out the row
        // and with it an equation.
        for (int column = 0; k != 0 && column < matrix.GetLength(1); column++)
        {
            double value = matrix[index, column] * k;
            // The snap to 1 matters to later exact tests: 49 * (1 / 49) comes out just below 1 in
            // double, and InverseSqureMatrix compares with 1 exactly.
            matrix[index, column] = Math.Abs(value) < precision ? 0 : Math.Abs(value - 1) < precision ? 1 : value;
        }
    }

    /// <summary>Exchanges two rows and snaps the whole matrix.</summary>
    public static void MatrixElementaryTransformation(double[,] matrix, int index1, int index2)
    {
        if (index1 == index2)
        {
            return;
        }

        for (int column = 0; column < matrix.GetLength(1); column++)
        {
            (matrix[index1, column], matrix[index2, column]) = (matrix[index2, column], matrix[index1, column]);
        }

        // This reaches all rows, not just the two exchanged, so an entry smaller than 1e-07
        // anywhere in the matrix becomes 0 here.
        Check01(matrix);
    }

    /// <summary>Adds k times row <paramref name="index1"/> to row <paramref name="index2"/>.</summary>
    public static void MatrixElementaryTransformation(double[,] matrix, int index1, double k, int index2, double precision = RowPrecision)
    {
        // Adding a row to itself would scale it instead, so equal indices do nothing, just as a
        // factor of 0 does.
        for (int column = 0; k != 0 && index1 != index2 && column < matrix.GetLength(1); column++)
        {
            double value = matrix[index2, column] + k * matrix[index1, column];
            matrix[index2, column] = Math.Abs(value) < precision ? 0 : value;
        }
    }

    /// <summary>Sorts the rows: the earlier a row has something else than 0, the higher it stands.</summary>
    public static void FirstNoZeroDown(double[,] matrix)
    {
        int rows = matrix.GetLength(0);
        // Rows above top have their final place. Each column splits the rest into rows with an
        // entry there, moved up, and rows with 0, which the next column sorts on. The loop ends
        // once at most one row is left.
        int top = 0;
        for (int column = 0; column < matrix.GetLength(1) && rows - top > 1; column++)
        {
            int bottom = rows;
            for (int row = top; row < bottom; row++)
            {
                if (matrix[row, column] != 0)
                {
                    continue;
                }

                // Looks from the bottom for a row to exchange with. For a column 0, 5, 0, 7 it
                // finds the 7 and the exchange gives 7, 5, 0, 0; at the third row the search meets
                // the row itself, and top becomes 2.
                do
                {
                    bottom--;
                }
                while (bottom > row && matrix[bottom, column] == 0);

                if (bottom > row)
                {
                    MatrixElementaryTransformation(matrix, row, bottom);
                }
            }

            // Only the rows with a 0 here are still in no order.
            top = bottom;
        }
    }

    /// <summary>Brings a matrix into its reduced row echelon form, in place.</summary>
    public static void MatrixToFirstNoZero(double[,] matrix)
    {
        int rows = matrix.GetLength(0);
        // The row that takes the next pivot, and also the number of pivots found. It falls behind
        // the column when a column offers none.
        int pivot = 0;
        for (int column = 0; column < matrix.GetLength(1) && pivot < rows; column++)
        {
            // Sorted anew for each column, because clearing the previous one can leave new zeros
            // in the rows below.
            FirstNoZeroDown(matrix);
            // After the sort a 0 here means that the rows below have 0 in this column too, so the
            // same row tries the next column.
            if (matrix[pivot, column] == 0)
            {
                continue;
            }

            for (int row = pivot + 1; row < rows; row++)
            {
                if (matrix[row, column] != 0)
                {
                    // With a pivot of 2 and a 6 below it the factor is -3, and 6 - 3 * 2 leaves 0.
                    MatrixElementaryTransformation(matrix, pivot, -matrix[row, column] / matrix[pivot, column], row);

                    // Large numbers leave a rest here that would pass for the next pivot.
                    matrix[row, column] = 0;
                }
            }

            pivot++;
        }

        // So far only the entries below the pivots are cleared; this step scales the pivots to 1
        // and clears above them.
        NormalizationFirstNoZero(matrix);
    }

    /// <summary>Makes the first entry of each row 1 and clears the column above it.</summary>
    public static void NormalizationFirstNoZero(double[,] matrix)
    {
        // Expects the rows in echelon form. Rows 2 4 6 and 0 5 10 become 1 2 3 and 0 1 2, and then
        // the first becomes 1 0 -1. Going down is sound because a lower row has zeros under the
        // earlier pivots and cannot disturb them.
        for (int row = 0; row < matrix.GetLength(0); row++)
        {
            int first = FirstNoZeroColumn(matrix, row);
            if (first < 0)
            {
                continue;
            }

            MatrixElementaryTransformation(matrix, row, 1 / matrix[row, first]);
            for (int above = row - 1; above >= 0; above--)
            {
                MatrixElementaryTransformation(matrix, row, -matrix[above, first] / matrix[row, first], above);
                // Set outright, since a rounding rest would count as an entry in the exact tests.
                matrix[above, first] = 0;
            }
        }
    }

    /// <summary>The number of independent rows. Leaves the matrix in its reduced form.</summary>
    public static int Rank(double[,] matrix)
    {
        MatrixToFirstNoZero(matrix);
        // The reduction leaves rows of zeros at the bottom, so counting them off from there is
        // enough. For rows 1 2 and 2 4 the second turns to zeros and the rank is 1.
        int rank = matrix.GetLength(0);
        while (rank > 0 && FirstNoZeroColumn(matrix, rank - 1) < 0)
        {
            rank--;
        }

        return rank;
    }

    public static double[]? GetMatrixRow(double[,]? matrix, int rowIndex)
    {
        // As uint a negative index becomes a huge number, so one comparison covers both ends of
        // the range.
        if (matrix is null || (uint)rowIndex >= (uint)matrix.GetLength(0))
        {
            return null;
        }

        double[] row = new double[matrix.GetLength(1)];
        for (int column = 0; column < row.Length; column++)
        {
            row[column] = matrix[rowIndex, column];
        }

        return row;
    }

    /// <summary>Solves A x = b for a square A; null when there is no single answer. Leaves A in its reduced form.</summary>
    public static double[]? RegressionAnalysis(double[,]? coefficientMatrix, double[]? uniqueSolution)
    {
        int count = coefficientMatrix?.GetLength(0) ?? 0;
        // A system of a single equation is turned away here as well; LinearEquationInOneUnknown
        // handles that case.
        if (coefficientMatrix is null || count < 2 || !IsSquare(coefficientMatrix) || uniqueSolution?.Length != count)
        {
            return null;
        }

        // The copy has to be made before Rank runs, because Rank overwrites the coefficients.
        double[,] augmented = Widen(coefficientMatrix, 1);
        for (int row = 0; row < count; row++)
        {
            augmented[row, count] = uniqueSolution[row];
        }

        return Rank(coefficientMatrix) == count ? NonHomogeneousLinearEquations(augmented) : null;
    }

    /// <summary>Solves n equations whose constants stand in the last of n + 1 columns.</summary>
    public static double[] NonHomogeneousLinearEquations(double[,] matrix)
    {
        // Needs a system with a single answer, which this method does not check;
        // RegressionAnalysis makes sure of it through the rank.
        MatrixToFirstNoZero(matrix);
        int count = matrix.GetLength(0);
        double[] solution = new double[count];
        for (int row = count - 1; row >= 0; row--)
        {
            solution[row] = matrix[row, count];
            // Back substitution from the last unknown up. After a full reduction these
            // coefficients are 0, and the constant column already holds the answer.
            for (int column = count - 1; column > row; column--)
            {
                solution[row] -= matrix[row, column] * solution[column];
            }
        }

        return solution;
    }

    /// <summary>A basis of all x with A x = 0, one per row; a row of zeros when there is no other.</summary>
    public static double[,]? BasicSolutionSystemOfHomogeneousLinearSquareDegree(double[,]? coefficientMatrix)
    {
        if (coefficientMatrix is null || coefficientMatrix.GetLength(0) < 2)
        {
            return null;
        }

        // Rank reduces in place, so it gets a copy and the caller's matrix stays as it was.
        double[,] reduced = (double[,])coefficientMatrix.Clone();
        int rank = Rank(reduced);
        int unknowns = reduced.GetLength(1);
        int[] pivots = new int[rank];
        for (int row = 0; row < rank; row++)
        {
            pivots[row] = FirstNoZeroColumn(reduced, row);
        }

        // With full column rank no unknown is free; the one row then stays at zeros.
        double[,] basis = new double[Math.Max(1, unknowns - rank), unknowns];
        int solution = 0;
        for (int free = 0; free < unknowns; free++)
        {
            // Unknowns in pivot columns follow from the free ones, so only a free column yields a
            // basis vector.
            if (Array.IndexOf(pivots, free) >= 0)
            {
                continue;
            }

            // One free unknown is set to 1 and the others stay 0. For the reduced rows 1 2 3 and 0
            // 0 0 this gives the vectors -2 1 0 and -3 0 1.
            basis[solution, free] = 1;
            for (int row = 0; row < rank; row++)
            {
                // Subtracting from 0 avoids the negative zero that a plain minus sign would make
                // of a 0.
                basis[solution, pivots[row]] = 0 - reduced[row, free];
            }

            solution++;
        }

        return basis;
    }

    /// <summary>Null for a matrix that has no inverse.</summary>
    public static double[,]? InverseSqureMatrix(double[,]? matrix)
    {
        if (matrix is null || !IsSquare(matrix))
        {
            return null;
        }

        int size = matrix.GetLength(0);
        // The matrix with the identity beside it: the row steps that turn the left half into the
        // identity turn the right half into the inverse. A diagonal of 2 and 4 leaves 0.5 and 0.25
        // on the right.
        double[,] both = Widen(matrix, size);
        for (int i = 0; i < size; i++)
        {
            both[i, size + i] = 1;
        }

        MatrixToFirstNoZero(both);
        double[,] inverse = new double[size, size];
        for (int row = 0; row < size; row++)
        {
            for (int column = 0; column < size; column++)
            {
                // A left half that did not become the identity means dependent rows. The exact
                // comparison works because the reduction sets its ones and zeros exactly.
                if (both[row, column] != (row == column ? 1 : 0))
                {
                    return null;
                }

                inverse[row, column] = both[row, size + column];
            }
        }

        return inverse;
    }

    public static double? Determinant(double[,]? matrix)
    {
        if (matrix is null || !IsSquare(matrix))
        {
            return null;
        }

        int size = matrix.GetLength(0);
        switch (size)
        {
            case 0:
                return 0;
            case 1:
                return matrix[0, 0];
            case 2:
                return matrix[0, 0] * matrix[1, 1] - matrix[0, 1] * matrix[1, 0];
        }

        double sum = 0;
        // Expands along the first row. One buffer serves all the minors of this level, as the call
        // below only reads it and allocates its own smaller one. The work grows with the factorial
        // of the size.
        double[,] minor = new double[size - 1, size - 1];
        for (int left = 0; left < size; left++)
        {
            for (int row = 1; row < size; row++)
            {
                for (int column = 0; column < size - 1; column++)
                {
                    // Steps over the column being expanded: for left = 1 the minor takes columns
                    // 0, 2, 3 and so on.
                    minor[row - 1, column] = matrix[row, column < left ? column : column + 1];
                }
            }

            sum += (left % 2 == 0 ? 1 : -1) * matrix[0, left] * Determinant(minor)!.Value;
        }

        // Happens at each level of the recursion from size 3 up, so a minor within 1e-07 of 0, 1
        // or -1 is rounded too. Sizes 1 and 2 return unrounded.
        Check01(ref sum);
        return sum;
    }

    public static void TransposeMatrix(ref double[,]? matrix)
    {
        if (matrix is null)
        {
            return;
        }

        // The shape changes, 2 by 3 into 3 by 2, so a new array replaces the caller's variable;
        // other references keep the old matrix.
        double[,] turned = new double[matrix.GetLength(1), matrix.GetLength(0)];
        for (int row = 0; row < matrix.GetLength(0); row++)
        {
            for (int column = 0; column < matrix.GetLength(1); column++)
            {
                turned[column, row] = matrix[row, column];
            }
        }

        matrix = turned;
    }

    /// <summary>In place; leaves any other matrix as it is.</summary>
    public static void TransposeSquareMatrix(double[,]? matrix)
    {
        if (matrix is null || !IsSquare(matrix))
        {
            return;
        }

        for (int row = 0; row < matrix.GetLength(0); row++)
        {
            // Stops short of the diagonal, so each pair is exchanged once; a full pass would
            // exchange it back.
            for (int column = 0; column < row; column++)
            {
                (matrix[row, column], matrix[column, row]) = (matrix[column, row], matrix[row, column]);
            }
        }
    }

    /// <param name="isPositive">Only the diagonal from the upper left is known; the other one is left at zeros.</param>
    public static double[]? SqureMatrixDiagonalVector(double[,]? matrix, bool isPositive = true)
    {
        if (matrix is null || !IsSquare(matrix))
        {
            return null;
        }

        double[] diagonal = new double[matrix.GetLength(0)];
        for (int i = 0; isPositive && i < diagonal.Length; i++)
        {
            diagonal[i] = matrix[i, i];
        }

        return diagonal;
    }

    public static double[,]? MatrixAdd(double[,]? leftMatrix, double[,]? rightMatrix) => AddScaled(leftMatrix, rightMatrix, 1);

    public static double[,]? MatrixSub(double[,]? leftMatrix, double[,]? rightMatrix) => AddScaled(leftMatrix, rightMatrix, -1);

    public static double[,]? MatrixMul(double[,]? matrix, double k) => MatrixMul(k, matrix);

    /// <summary>
    /// Unlike the scaling of a row, a factor of 0 is carried out here and gives a matrix of zeros.
    /// </summary>
    public static double[,]? MatrixMul(double k, double[,]? matrix)
    {
        if (matrix is null)
        {
            return null;
        }

        double[,] product = new double[matrix.GetLength(0), matrix.GetLength(1)];
        for (int row = 0; row < matrix.GetLength(0); row++)
        {
            for (int column = 0; column < matrix.GetLength(1); column++)
            {
                product[row, column] = matrix[row, column] * k;
            }
        }

        Check01(product);
        return product;
    }

    public static double[,]? MatrixMul(double[,]? leftMatrix, double[,]? rightMatrix)
    {
        // The inner sizes must agree: 2 by 3 times 3 by 4 gives 2 by 4.
        if (leftMatrix is null || rightMatrix is null || leftMatrix.GetLength(1) != rightMatrix.GetLength(0))
        {
            return null;
        }

        double[,] product = new double[leftMatrix.GetLength(0), rightMatrix.GetLength(1)];
        for (int row = 0; row < product.GetLength(0); row++)
        {
            for (int column = 0; column < product.GetLength(1); column++)
            {
                for (int inner = 0; inner < leftMatrix.GetLength(1); inner++)
                {
                    product[row, column] += leftMatrix[row, inner] * rightMatrix[inner, column];
                }
            }
        }

        // Snapped only once the sums are complete, so that no partial sum is rounded.
        Check01(product);
        return product;
    }

    private static double[,]? AddScaled(double[,]? left, double[,]? right, double sign)
    {
        // The sizes must match exactly; MatrixAdd and MatrixSub pass this null on to their
        // callers.
        if (left is null || right is null || left.GetLength(0) != right.GetLength(0) || left.GetLength(1) != right.GetLength(1))
        {
            return null;
        }

        double[,] sum = new double[left.GetLength(0), left.GetLength(1)];
        for (int row = 0; row < left.GetLength(0); row++)
        {
            for (int column = 0; column < left.GetLength(1); column++)
            {
                sum[row, column] = left[row, column] + sign * right[row, column];
            }
        }

        Check01(sum);
        return sum;
    }

    private static bool IsSquare(double[,] matrix) => matrix.GetLength(0) == matrix.GetLength(1);

    /// <summary>A copy with columns of zeros on the right.</summary>
    private static double[,] Widen(double[,] matrix, int by)
    {
        // A new array starts at zeros, so only the old columns are copied; callers fill the added
        // ones with constants or the identity.
        double[,] wide = new double[matrix.GetLength(0), matrix.GetLength(1) + by];
        for (int row = 0; row < matrix.GetLength(0); row++)
        {
            for (int column = 0; column < matrix.GetLength(1); column++)
            {
                wide[row, column] = matrix[row, column];
            }
        }

        return wide;
    }

    /// <summary>-1 for a row of zeros.</summary>
    private static int FirstNoZeroColumn(double[,] matrix, int row)
    {
        for (int column = 0; column < matrix.GetLength(1); column++)
        {
            // No tolerance here: a tiny rest counts as an entry, which is why the row steps snap
            // and clear beforehand.
            if (matrix[row, column] != 0)
            {
                return column;
            }
        }

        return -1;
    }
}
