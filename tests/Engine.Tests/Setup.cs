// The engine's state is static, so its tests cannot run in parallel.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
