/*
 * Runs the verification measurements for "verification" plus one folder, otherwise
 * BenchmarkDotNet.
 */
using BenchmarkDotNet.Running;

if (args is ["verification", var published])
    VerificationBenchmark.Print(published);
else
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
