// There is only one engine per process, so its tests cannot run in parallel.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
